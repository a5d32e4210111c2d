import { asRecord } from "../errors";

let watchedRun: number | null = null;

/** The run whose screen is in front: its owner needs no push to learn that it is ready. */
export function setWatchedStudioRun(runId: number): void {
  watchedRun = runId;
}

/** A screen that leaves late must not clear the run of the screen that came after it. */
export function clearWatchedStudioRun(runId: number): void {
  if (watchedRun === runId) watchedRun = null;
}

export function isWatchedStudioRunPush(data: unknown): boolean {
  const push = asRecord(data);
  return watchedRun !== null && push?.event === "studio_run_ready" && push.entityId === String(watchedRun);
}
