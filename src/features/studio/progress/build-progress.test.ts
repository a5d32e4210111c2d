/*
 * Checks the time-based estimate, the Persian durations and the combined build view with tables of
 * fixed inputs, so a changed constant in the curve shows up here.
 */
import { formatStudioDuration, studioBuildProgress } from "./build-progress";
import { studioBuildView } from "./build-view";

// For 29.5 of 30 seconds, the share is 0.983, times 0.85 gives 0.836, and the half second left is
// rounded up to 1.
test.each([
  [0, null, 0, null, false],
  [60, 0, 0.613, null, false],
  [300, undefined, 0.963, null, false],
  [-5, 30, 0, 30, false],
  [0, 30.5, 0, 31, false],
  [29.5, 30, 0.836, 1, false],
  [30, 30, 0.85, null, true],
  [90, 30, 0.968, null, true],
])("after %p s of an expected %p", (elapsed, estimate, fraction, remaining, overdue) => {
  const progress = studioBuildProgress(elapsed, estimate);
  expect(progress).toMatchObject({ remaining, overdue });
  expect(progress.fraction).toBeCloseTo(fraction, 3);
});

test.each([
  [-3, "۰ ثانیه"],
  [59.9, "۵۹ ثانیه"],
  [60, "۱:۰۰ دقیقه"],
  [605, "۱۰:۰۵ دقیقه"],
  [3600, "۶۰:۰۰ دقیقه"],
])("%p seconds read %p", (seconds, text) => {
  expect(formatStudioDuration(seconds)).toBe(text);
});

// For 10 of 40 seconds while running, the fraction is 0.2125, and 8 + 89 × 0.2125 = 26.9125.
test.each([
  ["submitting", 3, 40, 3, "۳ ثانیه"],
  ["QUEUED", 3, 40, 6, "۳ ثانیه"],
  ["RUNNING", 10, 40, 26.9125, "حدود ۳۰ ثانیه مانده"],
  ["RUNNING", 50, 40, 87.85, "۵۰ ثانیه گذشته؛ کمی بیشتر از معمول"],
  ["RUNNING", 60, null, 62.57, "۱:۰۰ دقیقه"],
])("a build that is %p after %p s of %p", (phase, elapsed, estimate, percent, time) => {
  const view = studioBuildView(phase, elapsed, estimate);
  expect(view.time).toBe(time);
  expect(view.percent).toBeCloseTo(percent, 2);
});
