/** A record from storage or a request: any field may be missing or invalid. */
export type Untrusted<T> = { [Field in keyof T]?: unknown } | null | undefined;

/** Limits a value to the range from `min` to `max`. Returns `min` if the value is not a number. */
export function hold(value: unknown, min: number, max: number): number {
  const number = Number(value);
  return Number.isFinite(number) ? Math.min(Math.max(number, min), max) : min;
}

export const holdWhole = (value: unknown, min: number, max: number) =>
  hold(Math.round(Number(value)), min, max);

export function oneOf<T>(values: readonly T[], value: unknown, fallback: T): T {
  return values.includes(value as T) ? (value as T) : fallback;
}

export function text(value: unknown, maxLength?: number): string {
  return String(value ?? "")
    .trim()
    .slice(0, maxLength);
}
