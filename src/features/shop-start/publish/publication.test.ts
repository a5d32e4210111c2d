/*
 * Tests `Publication` from the request to publish, through the wait for the server, to the move
 * from the practice copy "yas-practice" into the live shop "yas". The tests follow `phase` through
 * "confirm", "publishing" and "failed", and count the requests, because a retry after a successful
 * publish must repeat only the move.
 */
import { waitFor } from "@testing-library/react";
import { useBusinessStore } from "@/core/session/business-store";
import { shopStartSession } from "@/core/session/shop-start-session";
import { terminalGuard } from "@/core/terminal-guard";
import { startService } from "../../../../test/service";
import { Publication } from "./publication";

let app: ReturnType<typeof startService>;
let publication: Publication;
const phase = () => publication.state.getState().phase;
/**
 * Counts the requests sent so far, so a test can tell a repeated move from a repeated publish.
 */
const published = () => app.calls().filter((call) => call.endsWith("/publish")).length;
const current = () => useBusinessStore.getState().currentBusinessId;

// Fills the guard with a function that runs the action straight away, so nothing holds up
// publishing here.
beforeAll(() => terminalGuard.fill((action) => action()));
beforeEach(async () => {
  app = startService();
  app.service.enter("before publishing");
  await app.signIn("owner", "yas-practice");
  publication = new Publication();
  publication.open();
  jest.spyOn(console, "warn").mockImplementation(() => {});
  // Starts after signing in, so that only the waiting inside the tests has to be advanced by hand.
  jest.useFakeTimers();
});
afterEach(() => {
  publication.close();
  jest.useRealTimers();
});

it("publishes once, waits for the server and moves into the live shop", async () => {
  // Both calls start before either has finished, yet the count at the end must be 1.
  await Promise.all([publication.publish(), publication.publish()]);
  expect(phase()).toBe("publishing");
  // While this flag is set, the checks in `landing-decision.ts` do not follow the session, so they
  // cannot compete with this move.
  expect(shopStartSession.isPublishFollowing()).toBe(true);
  await jest.advanceTimersByTimeAsync(4000);
  jest.useRealTimers();
  await waitFor(() => expect(current()).toBe("yas"));
  await waitFor(() => expect(shopStartSession.isPublishFollowing()).toBe(false));
  expect(published()).toBe(1);
});

it("a move that failed is repeated without publishing again", async () => {
  // Only the switch to the live shop fails; the publish request itself goes through.
  app.service.next("/v0/auth/select-business", { refuse: { status: 500 } });
  await publication.publish();
  await jest.advanceTimersByTimeAsync(4000);
  jest.useRealTimers();
  await waitFor(() => expect(phase()).toBe("failed"));
  // The message has to begin by saying that the shop is published, or the user could take the
  // failed move for a failed publish.
  expect(publication.state.getState().failure).toMatch(/^فروشگاهت منتشر شد/);
  await publication.retry();
  expect(current()).toBe("yas");
  expect(published()).toBe(1);
});

it("goes on when the server has begun and only its reply was lost", async () => {
  app.service.next("/v0/shop-start/publish", { lost: true });
  await publication.publish();
  // With the reply lost, the app cannot yet know that the server has begun, so it is still at the
  // confirmation.
  expect(phase()).toBe("confirm");
  // A moment later the phase moves on without a second request, and the error from the lost reply
  // is cleared.
  await jest.advanceTimersByTimeAsync(100);
  expect(publication.state.getState()).toMatchObject({ phase: "publishing", requestError: null });
  expect(published()).toBe(1);
});

it("a refused request can be sent again", async () => {
  const refuse = { status: 409, message: "هنوز زود است." };
  app.service.next("/v0/shop-start/publish", { refuse });
  await publication.publish();
  // The server's own message reaches the user, and the phase stays at "confirm", from where the
  // second call succeeds.
  expect(publication.state.getState()).toMatchObject({ phase: "confirm", requestError: "هنوز زود است." });
  await publication.publish();
  expect(publication.state.getState()).toMatchObject({ phase: "publishing", requestError: null });
});
