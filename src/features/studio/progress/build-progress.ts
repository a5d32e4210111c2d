import { convertEnglishToPersian } from "@/domain/text/digits";

export type StudioBuildProgress = {
  /** Estimated progress, as a fraction that never reaches 1. */
  fraction: number;
  /** Whole seconds still expected; null without an estimate, or once the estimated time has passed. */
  remaining: number | null;
  overdue: boolean;
};

const CEILING = 0.97;
const AT_ESTIMATE = 0.85;

/**
 * Estimates the progress from the elapsed time, because the server sends no percentage. `estimate` is the number of
 * seconds that such a picture usually takes, if known.
 */
export function studioBuildProgress(elapsedSeconds: number, estimate?: number | null): StudioBuildProgress {
  const elapsed = Math.max(0, elapsedSeconds);
  if (!estimate || !(estimate > 0)) {
    return { fraction: CEILING * (1 - Math.exp(-elapsed / 60)), remaining: null, overdue: false };
  }
  const share = elapsed / estimate;
  if (share < 1) {
    const remaining = Math.max(1, Math.ceil(estimate - elapsed));
    return { fraction: AT_ESTIMATE * share, remaining, overdue: false };
  }
  const late = (CEILING - AT_ESTIMATE) * (1 - Math.exp(-2 * (share - 1)));
  return { fraction: AT_ESTIMATE + late, remaining: null, overdue: true };
}

/** Formats seconds as minutes and seconds in Persian digits, such as ۲:۰۵. */
export function studioClock(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds));
  const rest = String(whole % 60).padStart(2, "0");
  return convertEnglishToPersian(`${Math.floor(whole / 60)}:${rest}`);
}

export function formatStudioDuration(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds));
  return whole < 60 ? `${convertEnglishToPersian(String(whole))} ثانیه` : `${studioClock(whole)} دقیقه`;
}
