const BARS = 40;

/** Returns a made-up waveform for a recording that has none. The same seed always gives the same waveform. */
export function placeholderPeaks(seed: string): number[] {
  let hash = 0;
  for (const letter of seed) hash = (hash * 31 + letter.charCodeAt(0)) % 9973;
  return Array.from({ length: BARS }, (_, bar) => 25 + ((hash * (bar + 7)) % 60));
}
