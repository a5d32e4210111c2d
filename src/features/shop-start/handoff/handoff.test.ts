/*
 * Runs whole hand-offs against the test service, each starting with the owner signed in. `begin`
 * collects the reported phases and offers readers for the number of exchanges and for the current
 * user and shop. A code such as "manager@naroon" opens the shop "naroon" as the manager. A code of
 * the owner switches the shop within `connect`, while one of another user stops at "confirm" until
 * `proceed` is called.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import { useAccessStore } from "@/core/access/access-store";
import { canOpenHref } from "@/core/access/permission-checks";
import { currentAdminId, useAuthStore } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { forgetDevice } from "@/core/session/device-farewell";
import { terminalGuard } from "@/core/terminal-guard";
import { SAMPLE_USERS } from "../../../../local-service/sample/people";
import { startService } from "../../../../test/service";
import { Handoff, type HandoffPhase } from "./handoff";

const farewell = jest.fn(async () => {});

beforeEach(async () => {
  // The last code that worked is remembered on the device. Left over from an earlier test,
  // "owner@yas" would be ignored here instead of switching the shop.
  await AsyncStorage.clear();
  farewell.mockClear();
  forgetDevice.fill(farewell);
  // Lets guarded actions run at once, so terminal work blocks a hand-off only where a test fills
  // in a refusal.
  terminalGuard.fill((action) => action());
});

async function begin(code: string, landing: "home" | "camera" = "camera") {
  const app = startService();
  await app.signIn("owner");
  const phases: HandoffPhase[] = [];
  const handoff = new Handoff({ code, landing, onPhase: (phase) => phases.push(phase) });
  const exchanges = () => app.calls().filter((call) => call.endsWith("/handoff/exchange")).length;
  const stand = () => [currentAdminId(), useBusinessStore.getState().currentBusinessId];
  return { app, handoff, phase: () => phases.at(-1), exchanges, stand };
}

test("the same user only changes the shop", async () => {
  const { handoff, phase, exchanges, stand } = await begin("owner@yas", "home");
  await handoff.connect();
  expect(phase()).toEqual({ name: "connected", route: "/" });
  expect(stand()).toEqual([SAMPLE_USERS.owner.id, "yas"]);
  // The code was only peeked at, not exchanged, and the device was not signed off, since the user
  // stays the same.
  expect([exchanges(), farewell.mock.calls.length]).toEqual([0, 0]);
});

test("another user takes over after a question, and a code is spent once however often the rest fails", async () => {
  const { app, handoff, phase, exchanges, stand } = await begin("manager@naroon");
  await handoff.connect();
  expect(phase()).toEqual({ name: "confirm", shopName: "خانه و خوراک نارون" });
  expect(exchanges()).toBe(0);

  // The profile is read after the exchange, so this failure comes when the code is already spent.
  // The hand-off keeps the received session, and the second `connect` goes on from there without
  // asking again. That is why one exchange is counted at the end.
  app.service.next("/v0/auth/profile", { lost: true });
  await handoff.proceed();
  expect(phase()).toEqual({ name: "offline" });
  expect(stand()[0]).toBe(SAMPLE_USERS.owner.id);
  await handoff.connect();
  expect(phase()).toEqual({ name: "connected", route: "/capture/camera" });
  expect(stand()).toEqual([SAMPLE_USERS.manager.id, "naroon"]);
  expect([exchanges(), farewell.mock.calls.length]).toEqual([1, 1]);
});

test("nothing that the user before could do or see passes to the next one in the same shop", async () => {
  const { app, handoff, stand } = await begin("cashier@naroon");
  await useAccessStore.getState().refresh("naroon");
  expect(canOpenHref("/finance")).toBe(true);
  await handoff.connect();
  // This list is requested with the owner's token and answered 30 ms later, while the cashier is
  // taking over. It must not replace the cashier's list.
  app.service.next("/v0/auth/businesses", { slow: 30 });
  const late = useBusinessStore.getState().loadBusinesses(useAuthStore.getState().token ?? "");
  // The new user's rights cannot be loaded, so the permissions must end up null rather than stay
  // those of the owner, who could open "/finance".
  app.service.next("/v0/admin/me", { lost: true });
  await handoff.proceed();
  await late;
  expect(stand()).toEqual([SAMPLE_USERS.cashier.id, "naroon"]);
  expect(useBusinessStore.getState().businesses).toMatchObject([{ adminId: SAMPLE_USERS.cashier.id }]);
  expect(useAccessStore.getState().permissions).toBeNull();
});

test("a code that Android opens the app with again leaves the shop that was chosen since", async () => {
  const first = await begin("owner@yas");
  await first.handoff.connect();
  expect(first.stand()[1]).toBe("yas");
  // Signs the owner in again, at "naroon", and repeats the code as a restarted app would. The
  // default landing is the camera, so the route "/" shows that the code was recognised and
  // skipped.
  const { handoff, phase, stand } = await begin("owner@yas");
  await handoff.connect();
  expect(phase()).toEqual({ name: "connected", route: "/" });
  expect(stand()[1]).toBe("naroon");
});

test("open terminal work keeps its user, and the code its worth", async () => {
  const { handoff, phase, exchanges } = await begin("manager@naroon");
  await handoff.connect();
  // The guard is asked before the exchange, so a refusal leaves the code unused and the count at
  // 0.
  terminalGuard.fill(() => Promise.reject(new Error("BANK_TERMINAL_UNRESOLVED_CHECKOUT")));
  await handoff.proceed();
  expect(phase()).toEqual({ name: "refused", message: expect.stringContaining("کارتخوان") });
  expect(exchanges()).toBe(0);
});

test("a hand-off that was given up does not take over the phone later", async () => {
  const { app, handoff, phase, stand } = await begin("manager@naroon");
  await handoff.connect();
  const before = stand();
  // The slow reply makes sure that `giveUp` comes while the profile is still being fetched. The
  // check after that request then stops the sign-in.
  app.service.next("/v0/auth/profile", { slow: 50 });
  const late = handoff.proceed();
  handoff.giveUp();
  await late;
  expect(stand()).toEqual(before);
  // Phases are no longer reported after `giveUp`, so the last one stays "connecting" although the
  // work has failed.
  expect(phase()).toEqual({ name: "connecting" });
});

// The empty code is turned down on the phone before any hand-off request, the other one by the
// service when it is peeked at.
test.each(["", "nobody@naroon"])("the code %j is dead", async (code) => {
  const { handoff, phase } = await begin(code);
  await handoff.connect();
  expect(phase()).toEqual({ name: "spent" });
});
