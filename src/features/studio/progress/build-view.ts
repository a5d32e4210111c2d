import { formatStudioDuration, studioBuildProgress } from "./build-progress";

/** The stages of a build, in order. */
export const STUDIO_BUILD_CHECKLIST = [
  { key: "submitting", label: "ثبت درخواست" },
  { key: "QUEUED", label: "در صف ساخت" },
  { key: "RUNNING", label: "ساخت تصویر" },
] as const;

/** Returns the estimated progress of a build, and a text with the elapsed or remaining time. */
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
