/*
 * Runs the real stores and sign-in functions against a simulated server, covering restarts,
 * signing out, switching business and signing in. Each test starts with a new service, empty
 * browser storage and a cleared business store. A test then usually signs in through `app`, queues
 * an unusual reply with `app.service.next` and checks both the stores and what storage holds. The
 * last tables check the pure helpers for store addresses and role labels.
 */
import { startService } from "../../../test/service";
import { useAccessStore } from "../access/access-store";
import { terminalGuard } from "../terminal-guard";
import { currentAdminId, isAuthenticatedNow, useAuthStore } from "./auth-store";
import { useBusinessStore } from "./business-store";
import { forgetDevice } from "./device-farewell";
import { memberRoleLabel } from "./member-role-label";
import { onboardingService } from "./onboarding-service";
import {
  applyAuthenticatedOnboardingPayload,
  getAuthExpiresAtMs,
  getOnboardingRoute,
} from "./sign-in-outcome";
import { getSubdomainState } from "./subdomain-state";
import { adoptSessionBusiness, followSessionBusiness, switchToBusiness } from "./switch-business";

let app: ReturnType<typeof startService>;
/**
 * Kept as getters, not as state objects, so that each call reads the state of that moment.
 */
const business = useBusinessStore.getState;
const auth = useAuthStore.getState;

beforeEach(async () => {
  jest.spyOn(console, "error").mockImplementation(() => {});
  app = startService();
  // The stores are module-level and outlive a test, so a business left by the previous one must be
  // cleared by hand.
  business().clearBusinessState();
  localStorage.clear();
  sessionStorage.clear();
  // Lets guarded actions run at once. A test about an open card payment fills the slot again with
  // a guard that refuses.
  terminalGuard.fill((action) => action());
  forgetDevice.fill(async () => {});
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

// `signedIn` tells whether the restart restores the user, `kept` whether the token stays in
// storage. They differ when the user's record is missing or unreadable: the token survives
// although nobody is signed in. An expired session or a user with id 0 loses the token too.
describe("a restart", () => {
  const day = 86_400_000;
  it.each<
    [string, { tokenExpiresAt?: string; userData?: string | null }, { signedIn: boolean; kept: boolean }]
  >([
    ["with a live session", {}, { signedIn: true, kept: true }],
    [
      "after the session's end",
      { tokenExpiresAt: String(Date.now() - day) },
      { signedIn: false, kept: false },
    ],
    ["with a user without an id", { userData: '{"id":0}' }, { signedIn: false, kept: false }],
    ["without the user", { userData: null }, { signedIn: false, kept: true }],
    ["with an unreadable user", { userData: "{" }, { signedIn: false, kept: true }],
  ])("%s", async (_, { tokenExpiresAt, userData }, { signedIn, kept }) => {
    // Signs out whoever the previous case left in memory, so that the result comes from storage
    // alone. The push step is skipped because it plays no part here.
    await auth().logout({ skipPushUnregister: true });
    await app.storeSession("manager");
    if (tokenExpiresAt) sessionStorage.setItem("tokenExpiresAt", tokenExpiresAt);
    // An undefined `userData` leaves the stored user as it is, while null removes it.
    if (userData) localStorage.setItem("userData", userData);
    if (userData === null) localStorage.removeItem("userData");
    await auth().loadAuthState();
    expect(isAuthenticatedNow()).toBe(signedIn);
    expect(currentAdminId()).toBe(signedIn ? 2 : null);
    expect(sessionStorage.getItem("userToken") !== null).toBe(kept);
  });
});

describe("signing out", () => {
  it("lets the server forget the device first, then clears business and user together", async () => {
    await app.signIn("owner");
    const seen: string[] = [];
    forgetDevice.fill(async () => {
      // Reads the token while the device is being forgotten, which shows that it is removed only
      // after this step.
      seen.push(`device, token ${sessionStorage.getItem("userToken") ? "held" : "gone"}`);
    });
    const stop = useBusinessStore.subscribe(({ currentBusinessId }) => {
      if (!currentBusinessId)
        queueMicrotask(() => seen.push(`business gone, signed in ${isAuthenticatedNow()}`));
    });
    await auth().logout();
    stop();
    expect(seen).toEqual(["device, token held", "business gone, signed in false"]);
    expect(sessionStorage).toHaveLength(0);
    expect(localStorage.getItem("userData")).toBeNull();
  });

  it("waits four seconds for a dead network, no longer", async () => {
    await app.signIn("owner");
    // A promise that never settles, so only the time limit can end the wait.
    forgetDevice.fill(() => new Promise(() => {}));
    // Faked only after signing in, so that the setup above runs on real timers.
    jest.useFakeTimers();
    const leaving = auth().logout();
    // The limit is 4000 ms: after 3900 the user is still signed in, and the next 100 complete the
    // wait.
    await jest.advanceTimersByTimeAsync(3900);
    expect(isAuthenticatedNow()).toBe(true);
    await jest.advanceTimersByTimeAsync(100);
    await leaving;
    expect(isAuthenticatedNow()).toBe(false);
  });

  it("is refused, and changes nothing, while a card payment is open", async () => {
    await app.signIn("owner");
    terminalGuard.fill(async () => {
      throw new Error("BANK_TERMINAL_UNRESOLVED_CHECKOUT");
    });
    await expect(auth().logout()).rejects.toThrow("BANK_TERMINAL_UNRESOLVED_CHECKOUT");
    expect(isAuthenticatedNow()).toBe(true);
    expect(business().currentBusinessId).toBe("naroon");
    // The same guard covers switching, but here the refusal comes back as false, whereas signing
    // out rejects with the guard's error.
    expect(await switchToBusiness("yas")).toBe(false);
    expect(business().currentBusinessId).toBe("naroon");
  });

  it("drops a list that was still on its way", async () => {
    const { token } = await app.signIn("owner");
    app.service.next("/v0/auth/businesses", { slow: 20 });
    // Not awaited, so the sign-out overtakes the delayed reply. The late list must not fill the
    // store that the sign-out has just cleared.
    const loading = business().loadBusinesses(token);
    await auth().logout();
    await loading;
    expect(business()).toMatchObject({ businesses: [], isLoaded: false, isLoading: false });
  });
});

describe("another business", () => {
  it("is chosen on the server and made current with its role", async () => {
    await app.signIn("owner");
    expect(await switchToBusiness("yas")).toBe(true);
    expect(business()).toMatchObject({
      currentBusinessId: "yas",
      currentBusiness: { name: "گل‌فروشی یاس" },
      currentRole: "OWNER",
      isLoading: false,
    });
    expect(business().hasMultipleBusinesses()).toBe(true);
  });

  it("stays out of reach when the server refuses it", async () => {
    await app.signIn("cashier");
    expect(await switchToBusiness("yas")).toBe(false);
    expect(business()).toMatchObject({ currentBusinessId: "naroon", isLoading: false });
  });

  // When the answer to the choice is lost, the app cannot know whether the server made it. In the
  // first row the profile still answers and confirms "yas". In the second the profile is lost as
  // well, so no business stays current, not even the old one, which the server may have left.
  it.each([
    ["is current once the server says so", false, true, "yas"],
    ["leaves none current while the server does not answer", true, false, null],
  ])("whose choice got no answer %s", async (_, isSilent, isChosen, current) => {
    await app.signIn("owner");
    app.service.next("/v0/auth/select-business", { lost: true });
    if (isSilent) app.service.next("/v0/auth/profile", { lost: true });
    expect(await switchToBusiness("yas")).toBe(isChosen);
    expect(business()).toMatchObject({ currentBusinessId: current, isLoading: false });
  });

  it("that the server's session has moved to is followed without a request for it", async () => {
    await app.signIn("owner", "yas");
    // The server has already moved, so asking it to select again would be needless. Access must be
    // loaded for the new business too, not just its id.
    await adoptSessionBusiness("yas-practice");
    expect(business().currentBusinessId).toBe("yas-practice");
    expect(useAccessStore.getState()).toMatchObject({ businessId: "yas-practice", status: "ready" });
    expect(app.calls()).not.toContain("POST /v0/auth/select-business");
  });

  it("that a full phone could not note is found again by the next start", async () => {
    const { token } = await app.signIn("owner");
    const body = JSON.stringify({ businessId: "yas" });
    // Sent straight to the service, past the app's stores: the server is now on "yas" while the
    // app still holds the earlier business.
    await app.service.request("/v0/auth/select-business", {
      method: "POST",
      body,
      headers: { Authorization: `Bearer ${token}`, "Content-Type": "application/json" },
    });
    await followSessionBusiness();
    expect(business().currentBusinessId).toBe("yas");
  });

  it("list that fails to load leaves the old one in force", async () => {
    const { token } = await app.signIn("owner");
    app.service.next("/v0/auth/businesses", { lost: true });
    await business().loadBusinesses(token);
    expect(business()).toMatchObject({ isLoaded: true, isLoading: false });
    // The three businesses from signing in remain, and `isLoaded` stays true, so a failed refresh
    // does not look like an empty list.
    expect(business().businesses).toHaveLength(3);
  });
});

describe("signing in", () => {
  const signInWithPassword = async (username: string) => {
    const { payload } = await onboardingService.login({ username, password: "parmel1404" });
    if (!payload) throw new Error("no payload");
    return payload;
  };
  // Passes the real `login` of the auth store, so these tests also cover storing the user.
  const apply = (payload: Awaited<ReturnType<typeof signInWithPassword>>) =>
    applyAuthenticatedOnboardingPayload({ payload, login: auth().login });

  // The manager's session already has a business, so the user goes straight home. The owner has to
  // choose among several, so none is current yet.
  it.each([
    ["manager", "home", "naroon"],
    ["owner", "select-business", null],
  ] as const)("sends the %s to %s", async (username, outcome, businessId) => {
    expect(await apply(await signInWithPassword(username))).toBe(outcome);
    expect(isAuthenticatedNow()).toBe(true);
    expect(business().currentBusinessId).toBe(businessId);
  });

  it("chooses the only live business itself", async () => {
    const payload = await signInWithPassword("manager");
    // Removes every hint of a selected business from the payload. The function must then fall back
    // to the list, find a single entry and select it on the server.
    const admin = { ...payload.admin, businessId: undefined, currentBusiness: undefined };
    expect(await apply({ ...payload, admin, selectedBusiness: undefined })).toBe("home");
    expect(app.calls()).toContain("POST /v0/auth/select-business");
  });

  it("keeps nothing of the user before while a new one registers", async () => {
    localStorage.setItem("userData", '{"id":1,"firstName":"نرگس"}');
    const payload = await signInWithPassword("manager");
    // An unfinished onboarding ends before `login`. The token is stored because registering needs
    // it, and the earlier user's record is gone.
    const outcome = await apply({ ...payload, onboardingCompleted: false });
    expect(getOnboardingRoute(outcome)).toBe("/onboarding/register");
    expect(sessionStorage.getItem("userToken")).toBe(payload.token);
    expect(localStorage.getItem("userData")).toBeNull();
  });

  it("that the phone cannot store is told as a failure", async () => {
    const payload = await signInWithPassword("manager");
    const store = Storage.prototype.setItem;
    jest.spyOn(Storage.prototype, "setItem").mockImplementation(function (this: Storage, key, value) {
      // Both storages share one prototype, so `this` tells them apart. The token can still be
      // written to session storage, and only the user's record fails.
      if (this === localStorage) throw new Error("QuotaExceededError");
      store.call(this, key, value);
    });
    await expect(apply(payload)).rejects.toThrow("ورود روی گوشی ذخیره نشد");
  });

  it("lasts as long as the server says, or a month", () => {
    // Fixes the clock at 1000, so the default is 1000 + 2,592,000,000 = 2,592,001,000. Both a
    // missing value and the unreadable "soon" get it.
    jest.useFakeTimers({ now: 1000 });
    const iso = "2026-03-21T00:00:00.000Z";
    expect([5, iso, new Date(iso), undefined, "soon"].map(getAuthExpiresAtMs)).toEqual([
      5,
      Date.parse(iso),
      Date.parse(iso),
      2_592_001_000,
      2_592_001_000,
    ]);
  });

  // Status 200 arrives as data and 409 as an error, yet both must return the envelope, as the new
  // challenge is needed to continue.
  it.each([200, 409])("goes on with the new code that a refusal under %i brings", async (status) => {
    const payload = { challenge: { challengeId: "new" } };
    app.service.next("/v0/auth/verify-challenge", { refuse: { status, payload } });
    const reply = onboardingService.verifyChallenge({ challengeId: "old", code: "123456" });
    expect(await reply).toMatchObject({ success: false, payload });
  });

  it("fails with what the server says, or with the state of the line", async () => {
    const attempt = () => onboardingService.login({ username: "owner", password: "x" });
    await expect(attempt()).rejects.toThrow("نام کاربری یا رمز عبور اشتباه است");
    app.service.next("/v0/auth/login", { lost: true });
    await expect(attempt()).rejects.toThrow("اتصال به سرور برقرار نشد");
    // The pattern in this message marks it as a username error, so a Persian explanation replaces
    // it. The bare "Internal Server Error" further down gives way to the fallback of `login`.
    app.service.next("/v0/auth/login", { refuse: { message: "Expected string to match ^[a-zA-Z0-9._-]+$" } });
    await expect(attempt()).rejects.toThrow("نام کاربری باید با حروف انگلیسی");
    app.service.next("/v0/auth/login", { refuse: { status: 500, message: "Internal Server Error" } });
    await expect(attempt()).rejects.toThrow("ورود انجام نشد");
  });
});

// "Yas!" still yields "yas" but is invalid because a character was dropped. Extra dashes are
// tidied without making the text invalid, so "--a--b--" passes as "a-b".
it.each([
  ["  Gol  Foroosh ", "gol-foroosh", true],
  ["Yas!", "yas", false],
  ["--a--b--", "a-b", true],
  ["گل‌فروشی", "", false],
])("reads the store address %j", (typed, normalized, isValid) => {
  expect(getSubdomainState(typed)).toEqual({ normalized, isValid });
});

// A known role key wins over the role, so "SUPER_ADMIN" with "owner" gets the owner's title. An
// unknown key such as "former-role" falls back to the label for the role.
it.each([
  ["SUPER_ADMIN", undefined, "سوپر ادمین"],
  ["SUPER_ADMIN", "owner", "مالک"],
  ["STAFF", "manager", "مدیر"],
  ["STAFF", "former-role", "کارمند"],
  [undefined, undefined, ""],
])("calls %s with the role %s «%s»", (role, roleKey, label) => {
  expect(memberRoleLabel(role, roleKey)).toBe(label);
});
