import { createLevelGain, meteringToLevel, placeholderPeaks, resample, toStoredPeaks } from "./waveform";

test.each([
  [[1, 5, 2, 8, 3], 2, [5, 8]],
  [[1, 5, 2, 8, 3], 3, [1, 5, 8]],
  [[4, 7], 5, [4, 4, 4, 7, 7]],
  [[4, 7], 0, []],
  [[], 3, []],
])("%j drawn with %i bars", (peaks, count, bars) => {
  expect(resample(peaks, count)).toEqual(bars);
});

test("a recording is kept in proportion to its loudest moment, unless it is only noise", () => {
  expect(toStoredPeaks([0.1, 0.2, 0.4])).toEqual([25, 50, 100]);
  expect(toStoredPeaks([0.01, 0.01])).toEqual([1, 1]);
  expect(toStoredPeaks([])).toEqual([]);
  expect(toStoredPeaks(Array.from({ length: 5000 }, () => 0.5))).toHaveLength(64);
});

test("loudness follows the ear, and a missing reading is silence", () => {
  expect([-60, -50, 0, 3].map(meteringToLevel)).toEqual([0, 0, 1, 1]);
  expect(meteringToLevel(-25)).toBeCloseTo(0.379, 3);
  expect([undefined, Number.NaN].map(meteringToLevel)).toEqual([0, 0]);
});

test("quiet voices are raised until a loud one sets the measure", () => {
  const gain = createLevelGain();
  expect([0.05, 0.6, 0.3].map(gain).map((level) => level.toFixed(4))).toEqual(["0.3333", "1.0000", "0.5025"]);
});

test("the picture of an id is always the same", () => {
  expect(placeholderPeaks("abc", 8)).toEqual([24, 35, 44, 54, 60, 42, 28, 22]);
  expect(placeholderPeaks("abc").slice(-3)).toEqual([50, 31, 24]);
});
