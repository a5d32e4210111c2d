import { asRecord } from "@/core/errors";

export const UNKNOWN_ERROR = "خطای نامشخص";

/** One sentence for a failed request for categories, units or currencies. */
export function parseApiError(failure: unknown): string {
  if (failure instanceof Error) return failure.message;
  if (typeof failure === "string") return failure;
  const record = asRecord(failure);
  if (!record) return UNKNOWN_ERROR;
  const value = asRecord(record.value);
  const error = asRecord(record.error);
  const texts = [record.message, record.value, value?.message, value?.error, record.error, error?.message];
  return texts.find((text) => typeof text === "string") ?? jsonText(record) ?? UNKNOWN_ERROR;
}

/** Better than nothing, where the server sent only numbers. */
export function jsonText(value: unknown): string | undefined {
  try {
    const text = JSON.stringify(value);
    return text === "{}" ? undefined : text;
  } catch {
    return undefined;
  }
}
