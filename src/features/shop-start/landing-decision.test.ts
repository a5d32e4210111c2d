/*
 * Tests which business and route the app opens with, against a test service whose replies can be
 * lost, refused or delayed. The first group runs `decideLanding`, with its retries and its step
 * into the practice copy. The second moves the server's session to another business and checks
 * when the app follows. The helpers read `app` at the time of the call, so `beforeEach` has to
 * assign it first.
 */
import { waitFor } from "@testing-library/react";
import { useSetupModeStore } from "@/core/access/setup-mode-store";
import { setNavigationContainer } from "@/core/navigation/landing";
import { setCurrentPathname } from "@/core/navigation/pathname";
import { useBusinessStore } from "@/core/session/business-store";
import { startService } from "../../../test/service";
import {
  CAPTURE_ROUTE,
  checkSessionBusiness,
  decideLanding,
  HOME_ROUTE,
  onLandingRetry,
  readShopStartState,
} from "./landing-decision";

const STATE = "/v0/shop-start/state";
const ENTER = "/v0/shop-start/enter";
/**
 * The landing tells these two apart: a lost reply may be worth a retry, while a refusal counts as
 * an answer and ends the attempt.
 */
const LOST = { lost: true };
const REFUSED = { refuse: { status: 404 } };

let app: ReturnType<typeof startService>;
const current = () => useBusinessStore.getState().currentBusinessId;
const shop = (id: string) => app.service.at(id).business;

/** Signs the owner in to her second shop, which is still being set up in its practice copy. */
async function openShopInSetup(knownStatus?: string) {
  shop("yas").access = "setup";
  await app.signIn("owner", "yas");
  // Sets what the app knows before it asks. Without a status the map is empty, so the landing has
  // to read the state from the server.
  useSetupModeStore.setState({ statusByBusiness: knownStatus ? { yas: knownStatus } : {} });
}

beforeEach(() => {
  jest.spyOn(console, "error").mockImplementation(() => {});
  app = startService();
});
// Runs after a failed test as well, so fake timers do not leak into the next one.
afterEach(() => jest.useRealTimers());

describe("landing", () => {
  // The columns are the name, the known status with the queued faults, the expected business and
  // the expected number of retries. In the fourth row the first read is lost, followed by a pause
  // of 1 s; the second exceeds the limit of 4 s, followed by a pause of 2 s. The third succeeds
  // after about 7 s, well within the 20 s that the test advances.
  it.each<[string, { status?: string; state?: object[]; enter?: object[] }, string, number]>([
    ["an open shop asks nobody", { status: "active" }, "yas", 0],
    ["a shop in setup goes on in its practice copy", { status: "setup" }, "yas-practice", 0],
    ["a bad line does not keep a shop of unknown state waiting", { state: [LOST] }, "yas", 0],
    ["it does keep a shop in setup", { status: "setup", state: [LOST, { slow: 9000 }] }, "yas-practice", 2],
    ["a refused state is an answer", { status: "setup", state: [REFUSED] }, "yas", 0],
    ["a step into the practice copy whose answer got lost is followed", { enter: [LOST] }, "yas-practice", 1],
    ["unless it is refused", { status: "setup", enter: [REFUSED] }, "yas", 0],
  ])("%s", async (_, { status, state = [], enter = [] }, business, retries) => {
    await openShopInSetup(status);
    for (const fault of state) app.service.next(STATE, fault);
    for (const fault of enter) app.service.next(ENTER, fault);
    const retried = jest.fn();
    const stop = onLandingRetry(retried);
    jest.useFakeTimers();
    // Two callers at once have to share one decision. Separate runs would use up the queued faults
    // between them and change the count of retries.
    const routes = Promise.all([decideLanding(), decideLanding()]);
    await jest.advanceTimersByTimeAsync(20_000);
    expect(await routes).toEqual([HOME_ROUTE, HOME_ROUTE]);
    expect(current()).toBe(business);
    expect(retried).toHaveBeenCalledTimes(retries);
    // A known status other than "setup" settles the landing without a request.
    if (status === "active") expect(app.calls()).toEqual([]);
    stop();
  });

  it("leads a shop without products to its shelves, once", async () => {
    shop("yas-practice").filled = "empty";
    await openShopInSetup("setup");
    expect(await decideLanding()).toBe(CAPTURE_ROUTE);
    // The first call has marked the prompt as shown for this shop, so the same state now leads
    // home.
    expect(await decideLanding()).toBe(HOME_ROUTE);
  });
});

describe("a session that was moved elsewhere", () => {
  const landed = jest.fn();
  // Changes the session on the server only; the app's own store still names the old business.
  const moveSession = (businessId: string) => {
    for (const session of app.service.shop.sessions.values()) session.businessId = businessId;
  };

  beforeEach(async () => {
    landed.mockClear();
    // A minimal navigation tree, a root route around an empty stack. Navigation shows up as calls
    // of `landed`, which stands in for `dispatch`.
    const state = { stale: false as const, key: "app", index: 0, routes: [], routeNames: [], type: "stack" };
    const root = { ...state, routes: [{ key: "root", name: "root", state }] };
    setNavigationContainer({ getRootState: () => root, dispatch: landed } as never);
    setCurrentPathname("/dashboard");
    await app.signIn("owner", "yas-practice");
  });

  it("is followed when the app comes back, and not asked about again at once", async () => {
    moveSession("yas");
    setCurrentPathname("/onboarding/otp");
    // On an onboarding route the check returns before it notes the time, so the check after it is
    // not held back by the pause of 30 s.
    await checkSessionBusiness();
    expect(app.calls()).toEqual([]);
    setCurrentPathname("/dashboard");
    await checkSessionBusiness();
    // `checkSessionBusiness` does not wait for the switch that it sets off, so the navigation may
    // come later.
    await waitFor(() => expect(landed).toHaveBeenCalledTimes(1));
    expect(current()).toBe("yas");
    // Back in the practice copy, the app would have a reason to ask again; only the pause between
    // checks prevents a second request.
    await app.signIn("owner", "yas-practice");
    await checkSessionBusiness();
    expect(app.calls().filter((call) => call === `GET ${STATE}`)).toHaveLength(1);
  });

  it("is not followed by an answer about a business that the user has left", async () => {
    moveSession("yas");
    app.service.next(STATE, { slow: 20 });
    const reading = readShopStartState();
    // The business changes while the reply is on its way. The reply then belongs to a business
    // that is no longer current, and must not move the user.
    useBusinessStore.setState({ currentBusinessId: "naroon" });
    await reading;
    expect(current()).toBe("naroon");
    expect(landed).not.toHaveBeenCalled();
  });
});
