/**
 * Returns JSON with sorted properties, without those that are null, undefined or an empty array. The device and the
 * server hash this JSON and must get the same hash, even if their properties are in a different order or only one of
 * them includes the empty properties. `JSON.stringify` of a sorted copy is not enough, because JavaScript engines list
 * properties like "10" first, in numeric order.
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
  // `sort` has no comparator, so it compares UTF-16 code units and the order is the same on every device.
  const members: string[] = [];
  for (const name of Object.keys(value).sort()) {
    const member = write(value[name as keyof typeof value]);
    if (member !== undefined) members.push(`${JSON.stringify(name)}:${member}`);
  }
  return `{${members.join(",")}}`;
}
