/** Reads what the service may send as a number: null and an empty text are 0, other things are no number. */
export function toFiniteNumber(value: unknown, fallback = 0): number {
  const readable = value === null || ["number", "string", "boolean"].includes(typeof value);
  const number = readable ? Number(value) : Number.NaN;
  return Number.isFinite(number) ? number : fallback;
}
