/*
 * Checks that two quick presses of "phone" send one request, and that the reply navigates only
 * while the screen is mounted.
 */
import { act } from "@testing-library/react";
import { startService } from "../../../../test/service";
import { mountHookWithToasts } from "../../../../test/with-toasts";
import { useContinueChoice } from "./use-continue-choice";

it.each([
  ["goes home once, however often it is pressed", false, 1],
  ["leaves a user alone who has closed the screen meanwhile", true, 0],
])("going on with the phone %s", async (_, hasLeft, times) => {
  const app = startService();
  await app.signIn("owner");
  const goHome = jest.fn();
  const { result, unmount } = mountHookWithToasts(() => useContinueChoice(goHome));
  await act(async () => {
    // Neither press is awaited before the next, so the second one meets a request in flight.
    const presses = [result.current.goOn("phone"), result.current.goOn("phone")];
    // Leaves before the reply is handled: the request still counts, but `goHome` must not run.
    if (hasLeft) unmount();
    await Promise.all(presses);
  });
  expect(app.calls().filter((call) => call.endsWith("/shop-start/continue"))).toHaveLength(1);
  expect(goHome).toHaveBeenCalledTimes(times);
});
