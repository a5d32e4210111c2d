/*
 * Tests the service through its request method, without a network port: signing in by code and by
 * password, the checks that turn a request down, and faults ordered in advance. Each test creates
 * a service of its own, so used codes, sessions and queued faults don't carry over to the next.
 */
import { SAMPLE_CODE } from "./auth";
import { createService } from "./service";

type Reply = { success: boolean; message: string; code?: string; payload: Record<string, unknown> };

/**
 * Puts the HTTP status next to the fields of the JSON reply, so that one expectation can cover
 * both.
 */
const post = async (service: ReturnType<typeof createService>, url: string, body: object) => {
  const response = await service.request(url, { method: "POST", body: JSON.stringify(body) });
  return { status: response.status, ...((await response.json()) as Reply) };
};

describe("signing in", () => {
  it("takes the code sent to a known number, once", async () => {
    const service = createService();
    const { payload } = await post(service, "/v0/auth/mobile-login", { mobile: "09121110002" });
    const { challengeId } = payload.challenge as { challengeId: string };
    const answer = (code: string) => post(service, "/v0/auth/verify-challenge", { challengeId, code });

    // The wrong code comes first, which also shows that a failed attempt doesn't use up the
    // challenge.
    expect(await answer("000000")).toMatchObject({ success: false, message: "کد تایید اشتباه است" });
    const signedIn = await answer(SAMPLE_CODE);
    expect(signedIn.payload).toMatchObject({
      status: "AUTHENTICATED",
      selectedBusiness: { businessId: "naroon" },
    });
    // The same code that has just worked is refused now, because the challenge is spent.
    expect((await answer(SAMPLE_CODE)).success).toBe(false);

    const headers = { authorization: `Bearer ${signedIn.payload.token}` };
    const me = (await (await service.request("/v0/admin/me", { headers })).json()) as Reply;
    // One right that this member has and one that is missing, so a reply granting everything or
    // nothing would fail.
    expect(me.payload.permissions).toContain("products.view");
    expect(me.payload.permissions).not.toContain("website.domain");
  });

  it("answers an expired code with a new challenge", async () => {
    const service = createService();
    service.enter("expired code");
    const { payload } = await post(service, "/v0/auth/mobile-login", { mobile: "09121110001" });
    const { challengeId } = payload.challenge as { challengeId: string };
    const late = await post(service, "/v0/auth/verify-challenge", { challengeId, code: SAMPLE_CODE });
    expect(late.success).toBe(false);
    // The reply to the late code must carry a different challenge id from the one just answered.
    expect(late.payload.challenge).not.toMatchObject({ challengeId });
  });

  it("refuses a wrong password", async () => {
    const wrong = await post(createService(), "/v0/auth/login", { username: "owner", password: "nope" });
    expect(wrong).toMatchObject({
      status: 401,
      success: false,
      message: "نام کاربری یا رمز عبور اشتباه است",
    });
  });
});

// The headers are functions because a token is valid only in the service that issued it, and that
// service is created inside the test.
it.each([
  ["without a token", () => ({}), 401, "UNAUTHORIZED"],
  [
    "without a business",
    (s: ReturnType<typeof createService>) => s.session("newcomer").headers,
    403,
    "BUSINESS_SELECTION_REQUIRED",
  ],
  [
    "without the right",
    (s: ReturnType<typeof createService>) => s.session("cashier").headers,
    403,
    "PERMISSION_DENIED",
  ],
])("turns a request down %s", async (_case, headersOf, status, code) => {
  const service = createService();
  // All cases send the same body, so only the headers can cause the different refusals.
  const init = { method: "PUT", body: '{"businessCurrencyId":2}', headers: headersOf(service) };
  const response = await service.request("/v0/settings/currency", init);
  expect([response.status, ((await response.json()) as Reply).code]).toEqual([status, code]);
});

it("gives one reply the wanted fault, the next one none", async () => {
  const service = createService();
  const { headers } = service.session("owner");
  const ask = () => service.request("/v0/settings/currency", { headers });
  // Faults for one path are used up in the order they were queued: the first request is refused,
  // the second gets no response at all, the third is normal.
  service.next("/v0/settings/currency", { refuse: "الان نمی‌شود" });
  service.next("/v0/settings/currency", { lost: true });
  expect(await (await ask()).json()).toMatchObject({ success: false, message: "الان نمی‌شود" });
  // A lost reply rejects the promise, as fetch does when the network fails, instead of resolving
  // with an error status.
  await expect(ask()).rejects.toThrow("fetch failed");
  expect((await ask()).status).toBe(200);
});
