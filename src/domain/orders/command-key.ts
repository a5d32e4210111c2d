/**
 * Returns the request as canonical JSON, so that equal requests have the same text. The order of the keys makes no
 * difference, nor do keys whose value is undefined.
 */
export function requestFingerprint(request: unknown): string {
  if (Array.isArray(request))
    return `[${request.map((element) => requestFingerprint(element ?? null)).join(",")}]`;
  if (request === null || typeof request !== "object") return JSON.stringify(request);
  const members = Object.entries(request)
    .filter(([, value]) => value !== undefined)
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([name, value]) => `${JSON.stringify(name)}:${requestFingerprint(value)}`);
  return `{${members.join(",")}}`;
}
