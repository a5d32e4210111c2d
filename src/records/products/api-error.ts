/*
 * Finds a readable text in a failure of unknown shape with a depth-first search, then falls back
 * to the failure as JSON and finally to a fixed text. One set of visited objects is shared by the
 * whole search.
 */
import { asRecord } from "@/core/errors";
import { jsonText, UNKNOWN_ERROR } from "../api-error";

const MAX_DEPTH = 5;
const USELESS_TEXTS = ["[object Object]", "{}", ""];
const TELLING_FIELDS = [
  "message",
  "error",
  "detail",
  "reason",
  "title",
  "value",
  "payload",
  "response",
  "data",
  "errors",
  "cause",
];

/** The first usable text of a failure, however deep a service wrapped it. */
export function parseApiError(failure: unknown): string {
  return findText(failure, 0, new Set()) ?? jsonText(failure) ?? UNKNOWN_ERROR;
}

function findText(value: unknown, depth: number, visited: Set<unknown>): string | undefined {
  if (depth > MAX_DEPTH) return undefined;
  if (typeof value === "string") return usable(value);
  const record = asRecord(value);
  if (!record || visited.has(record)) return undefined;
  // Ends cycles, such as an error that is its own cause.
  visited.add(record);
  const inside = (values: unknown[]) => firstOf(values, (inner) => findText(inner, depth + 1, visited));

  // An Error's own message is used only if nothing it wraps has a text.
  if (value instanceof Error) return inside([record.value, record.cause]) ?? usable(value.message);
  if (Array.isArray(value)) return inside(value);
  const fields = TELLING_FIELDS.filter((field) => field in record);
  // Other fields count only if they are strings themselves: { code: "E1" } gives "E1".
  return inside(fields.map((field) => record[field])) ?? firstOf(Object.values(record), usable);
}

function usable(value: unknown): string | undefined {
  const text = typeof value === "string" ? value.trim() : "";
  return USELESS_TEXTS.includes(text) ? undefined : text;
}

function firstOf(values: unknown[], read: (value: unknown) => string | undefined): string | undefined {
  for (const value of values) {
    const text = read(value);
    if (text !== undefined) return text;
  }
  return undefined;
}
