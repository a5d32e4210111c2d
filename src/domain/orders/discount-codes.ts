/** Returns the codes in a text or a list of texts: upper-case, without duplicates, in order of first appearance. */
export function normalizeOrderDiscountCodes(value: unknown): string[] {
  const texts = Array.isArray(value) ? value : [value];
  const codes = texts
    .filter((text) => typeof text === "string")
    .flatMap((text) => text.split(/[\s,،|]+/))
    .filter(Boolean)
    .map((code) => code.toUpperCase());
  return [...new Set(codes)];
}
