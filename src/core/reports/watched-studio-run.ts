import { asRecord } from "../errors";

let watchedRun: number | null = null;

/** Call when the screen of a run gets the focus, because the user then needs no push message when the run is ready. */
export function setWatchedStudioRun(runId: number): void {
  watchedRun = runId;
}

/** Clears only this run, because a screen that loses the focus late must not clear the run of the next screen. */
export function clearWatchedStudioRun(runId: number): void {
  if (watchedRun === runId) watchedRun = null;
}

export function isWatchedStudioRunPush(data: unknown): boolean {
  const push = asRecord(data);
  return watchedRun !== null && push?.event === "studio_run_ready" && push.entityId === String(watchedRun);
}
