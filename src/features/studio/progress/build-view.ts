import { formatStudioDuration, studioBuildProgress } from "./build-progress";

/** What a picture goes through, in this order. */
export const STUDIO_BUILD_CHECKLIST = [
  { key: "submitting", label: "ثبت درخواست" },
  { key: "QUEUED", label: "در صف ساخت" },
  { key: "RUNNING", label: "ساخت تصویر" },
] as const;

/** How far a build has come, as far as the phone can tell, and what to say of the time. */
export function studioBuildView(phase: string, elapsed: number, estimatedSeconds: number | null) {
  const { fraction, remaining, overdue } = studioBuildProgress(elapsed, estimatedSeconds);
  const passed = formatStudioDuration(elapsed);
  if (phase !== "RUNNING") return { percent: phase === "QUEUED" ? 6 : 3, time: passed };
  const late = overdue ? `${passed} گذشته؛ کمی بیشتر از معمول` : passed;
  return {
    percent: 8 + 89 * fraction,
    time: remaining === null ? late : `حدود ${formatStudioDuration(remaining)} مانده`,
  };
}
