/**
 * Converts a value of any type to a finite number. Null, false and blank text become 0, and true becomes 1. Returns
 * `fallback` for anything else that is not a finite number.
 */
export function toFiniteNumber(value: unknown, fallback = 0): number {
  const readable = value === null || ["number", "string", "boolean"].includes(typeof value);
  const number = readable ? Number(value) : Number.NaN;
  return Number.isFinite(number) ? number : fallback;
}
