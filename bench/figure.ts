export type Figure = { name: string; value: number; unit: string };

export const median = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)];

/** Runs a calculation several times and returns the median time in milliseconds. */
export function timeOf(calculate: () => unknown, runs = 7) {
  const once = () => {
    const started = performance.now();
    calculate();
    return performance.now() - started;
  };
  return median(Array.from({ length: runs }, once));
}
