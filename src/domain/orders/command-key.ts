/**
 * The canonical JSON text of a request. Two requests that differ only in the order of their members,
 * or in members left out, are the same command.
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
