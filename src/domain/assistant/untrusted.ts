export type Members = Readonly<Record<string, unknown>>;

export const members = (value: unknown): Members | null =>
  typeof value === "object" && value !== null && !Array.isArray(value) ? (value as Members) : null;

export const textOf = (value: unknown): string | undefined => (typeof value === "string" ? value : undefined);

/** Reads a tool's result, which is an object or its JSON text. Returns null for anything else. */
export function readResult(result: unknown): Members | null {
  if (typeof result !== "string") return members(result);
  try {
    return members(JSON.parse(result));
  } catch {
    return null;
  }
}
