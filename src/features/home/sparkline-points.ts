/** Space above and below the line, so that its stroke is not cut off. */
const MARGIN = 2;

/** Returns the line's points from left to right, or null if there are fewer than two values or all are equal. */
export function sparklinePoints(
  data: readonly number[] | undefined,
  width: number,
  height: number,
): string | null {
  if (!data || data.length < 2) return null;
  const lowest = Math.min(...data);
  const range = Math.max(...data) - lowest;
  if (!(range > 0)) return null;
  const step = width / (data.length - 1);
  return data
    .map((value, index) => {
      const y = height - ((value - lowest) / range) * (height - 2 * MARGIN) - MARGIN;
      return `${(index * step).toFixed(1)},${y.toFixed(1)}`;
    })
    .join(" ");
}
