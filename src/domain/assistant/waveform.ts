/** The maximum number of bars stored for a recording. */
export const STORED_PEAK_COUNT = 64;

const SILENCE_DB = -50;
/** Recordings without a peak this loud are not scaled up, because that would only amplify their noise. */
const QUIETEST_PEAK = 0.02;

const between = (low: number, value: number, high: number) => Math.min(high, Math.max(low, value));

/** Converts a microphone level to perceived loudness, from 0 to 1. Returns 0 if there is no valid level. */
export function meteringToLevel(decibels: number | undefined): number {
  if (decibels === undefined || !Number.isFinite(decibels)) return 0;
  return between(0, (decibels - SILENCE_DB) / -SILENCE_DB, 1) ** 1.4;
}

/** Changes the number of bars. Bars that are merged keep the loudest value; if there are too few, bars are repeated. */
export function resample(peaks: readonly number[], count: number): number[] {
  if (count <= 0 || peaks.length === 0) return [];
  const step = peaks.length / count;
  return Array.from({ length: count }, (_, index) => {
    const from = Math.floor(index * step);
    const to = Math.max(from + 1, Math.floor((index + 1) * step));
    return Math.max(0, ...peaks.slice(from, to));
  });
}

/** Reduces the levels of a recording to the bars that are stored: integers from 0 to 100. */
export function toStoredPeaks(levels: readonly number[]): number[] {
  const peaks = resample(levels, Math.min(STORED_PEAK_COUNT, levels.length));
  const loudest = Math.max(0, ...peaks);
  const scale = loudest >= QUIETEST_PEAK ? 1 / loudest : 1;
  return peaks.map((peak) => Math.round(between(0, peak * scale, 1) * 100));
}

/**
 * Returns a function that divides live levels by the loudest level so far (at least `floor`), so that quiet voices are
 * visible too. The influence of the loudest level slowly decays.
 */
export function createLevelGain(floor = 0.15, decay = 0.995): (level: number) => number {
  let peak = floor;
  return (level) => {
    peak = Math.max(floor, level, peak * decay);
    return Math.min(1, level / peak);
  };
}

/** Makes up a waveform for a recording that has none stored. The same id always has the same waveform. */
export function placeholderPeaks(id: string, count = STORED_PEAK_COUNT): number[] {
  let word = hash(id);
  let walk = 0.5;
  return Array.from({ length: count }, (_, index) => {
    word ^= word << 13;
    word ^= word >>> 17;
    word ^= word << 5;
    walk = walk * 0.6 + (((word >>> 0) % 1000) / 1000) * 0.4;
    const ramp = Math.min(1, (index + 1) / 4, (count - index) / 4);
    return Math.round((0.18 + walk * 0.82 * ramp) * 100);
  });
}

/** 32-bit FNV-1a. */
function hash(text: string): number {
  let word = 2_166_136_261;
  for (let index = 0; index < text.length; index += 1) {
    word = Math.imul(word ^ text.charCodeAt(index), 16_777_619);
  }
  return word;
}
