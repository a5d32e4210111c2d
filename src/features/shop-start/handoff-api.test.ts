/*
 * Checks that a refused exchange and an unanswered peek reject with the right kind of error, and
 * that the exchange sends no Authorization header although a user is signed in.
 */
import { TIMEOUT_ERROR_MESSAGE } from "@/core/errors";
import { startService } from "../../../test/service";
import { exchangeHandoffCode, HANDOFF_INVALID_CODE, peekHandoffCode } from "./handoff-api";

/**
 * Turns the rejection into a value that can be matched.
 */
const failureOf = (request: Promise<unknown>) => request.catch((failure) => failure);

it("a code speaks for itself: the session on the phone does not travel with it", async () => {
  const app = startService();
  await app.signIn("owner");
  // The refusal comes with status 200, so it has to be recognised from the body.
  const refuse = { status: 200, code: HANDOFF_INVALID_CODE, message: "Invalid code" };
  app.service.next("/v0/auth/handoff/exchange", { refuse });
  expect(await failureOf(exchangeHandoffCode("used"))).toMatchObject({
    kind: "refused",
    code: HANDOFF_INVALID_CODE,
    message: "این کد دیگر کار نمی‌کند.",
  });
  expect(app.sent[0].headers.get("Authorization")).toBeNull();

  app.service.next("/v0/auth/handoff/peek", { slow: 60_000 });
  jest.useFakeTimers();
  const late = failureOf(peekHandoffCode("late"));
  // The peek gives up after 10,000 ms, long before the reply due at 60,000 ms.
  await jest.advanceTimersByTimeAsync(10_000);
  expect(await late).toMatchObject({ kind: "unanswered", message: TIMEOUT_ERROR_MESSAGE });
});
