import type { StudioRun, StudioRunStatus } from "@/domain/studio/run";

export type FlowRunPhase = "idle" | "submitting" | "loading" | "QUEUED" | "RUNNING" | "COMPLETED" | "FAILED";

const LONGEST_MESSAGE = 200;

const hasEnded = (status: StudioRunStatus) => status === "FAILED" || status === "CANCELED";

/** Returns whether the last edit failed or was canceled, but an earlier picture is still available. */
export const isEditFailed = (run: StudioRun | null): boolean =>
  run !== null && hasEnded(run.status) && run.generations.length > 1 && Boolean(run.latestOutputAsset?.url);

export function phaseOfRun(run: StudioRun): FlowRunPhase {
  const { status, latestOutputAsset } = run;
  if (status === "COMPLETED") return latestOutputAsset?.url ? "COMPLETED" : "FAILED";
  if (hasEnded(status)) return isEditFailed(run) ? "COMPLETED" : "FAILED";
  return status as FlowRunPhase;
}

/** Returns why a run failed. The server's message is used only if it is written for users: in Persian and short. */
export function runFailureText({ errorMessage }: Pick<StudioRun, "errorMessage">): string {
  const told = errorMessage?.trim() ?? "";
  const isForUser = /[\u0600-\u06ff]/.test(told) && told.length <= LONGEST_MESSAGE;
  return isForUser ? told : "ساخت تصویر ناموفق بود. دوباره تلاش کنید.";
}
