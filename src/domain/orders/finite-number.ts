/** Converts a value from the service to a number. Null and empty text become 0, other non-numbers `fallback`. */
export function toFiniteNumber(value: unknown, fallback = 0): number {
  const readable = value === null || ["number", "string", "boolean"].includes(typeof value);
  const number = readable ? Number(value) : Number.NaN;
  return Number.isFinite(number) ? number : fallback;
}
