const BARS = 40;

/** A waveform for a recording that came without one: always the same for the same seed. */
export function placeholderPeaks(seed: string): number[] {
  let hash = 0;
  for (const letter of seed) hash = (hash * 31 + letter.charCodeAt(0)) % 9973;
  return Array.from({ length: BARS }, (_, bar) => 25 + ((hash * (bar + 7)) % 60));
}
