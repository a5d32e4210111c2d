/**
 * One text for a value, whatever the order of its members and whether the empty ones were sent: device
 * and server hash it and must get the same. Written by hand, since engines put members like "10" in an
 * order of their own.
 */
export const canonicalJSON = (value: unknown): string => write(value) ?? "null";

function write(value: unknown): string | undefined {
  if (value === null || value === undefined) return undefined;
  if (typeof value === "string" || typeof value === "boolean" || Number.isFinite(value)) {
    return JSON.stringify(value);
  }
  if (typeof value !== "object") throw new TypeError(`cannot hash a ${typeof value}`);
  if (Array.isArray(value)) {
    return value.length > 0 ? `[${value.map((element) => write(element) ?? "null").join(",")}]` : undefined;
  }
  // The order that sort has of itself is that of the UTF-16 units.
  const members: string[] = [];
  for (const name of Object.keys(value).sort()) {
    const member = write(value[name as keyof typeof value]);
    if (member !== undefined) members.push(`${JSON.stringify(name)}:${member}`);
  }
  return `{${members.join(",")}}`;
}
