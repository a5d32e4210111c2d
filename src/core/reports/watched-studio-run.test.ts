/*
 * Watches run 17 and checks that a push is silent only with the right event and the id as text.
 */
import { clearWatchedStudioRun, isWatchedStudioRunPush, setWatchedStudioRun } from "./watched-studio-run";

const ready = (entityId: unknown) => ({ event: "studio_run_ready", entityId });

test("only the push about the run in front is silent", () => {
  setWatchedStudioRun(17);
  // Clearing run 16 must leave run 17 watched.
  clearWatchedStudioRun(16);
  const pushes = [ready("17"), ready("18"), ready(17), { event: "order", entityId: "17" }, null];
  expect(pushes.map(isWatchedStudioRunPush)).toEqual([true, false, false, false, false]);
  clearWatchedStudioRun(17);
  expect(isWatchedStudioRunPush(ready("17"))).toBe(false);
});
