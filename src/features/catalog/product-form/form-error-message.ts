import { asRecord } from "@/core/errors";

const FALLBACK = "خطا در ذخیره محصول";
/** Where replies and clients wrap a reason; only the first that is there is looked into. */
const WRAPPERS = ["value", "payload", "response", "data"];

/** The one sentence that the form says of a failed save, whichever of its requests failed. */
export function parseFormErrorMessage(failure: unknown): string {
  if (failure instanceof Error) {
    const { value, cause } = failure as Error & { value?: unknown };
    return usable(failure.message) ?? extractFromRecord(value) ?? extractFromRecord(cause) ?? FALLBACK;
  }
  if (typeof failure === "string" && failure.trim()) return failure.trim();
  return extractFromRecord(failure) ?? FALLBACK;
}

function extractFromRecord(value: unknown): string | undefined {
  const record = asRecord(value);
  if (!record) return undefined;
  const own = usable(typeof record.message === "string" ? record.message : record.error);
  if (own) return own;
  const wrapper = WRAPPERS.find((key) => key in record);
  return wrapper && extractFromRecord(record[wrapper]);
}

function usable(text: unknown): string | undefined {
  const message = typeof text === "string" ? text.trim() : "";
  return message && message !== "[object Object]" ? message : undefined;
}
