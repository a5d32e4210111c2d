import { asRecord, sanitizeUserFacingMessage } from "@/core/errors";
import type { ApiResult } from "@/core/http/api";
import { Toast } from "@/ui/toast";

export type InvoiceReply<Payload = unknown> = { message?: string; payload: Payload };

/** The reply's message and payload. What was refused, and a needed payload that is missing, are thrown. */
export function unwrap(
  { data, error }: ApiResult<unknown>,
  fallback: string,
  { needsPayload = true } = {},
): InvoiceReply {
  if (error) throw new Error(errorMessage(error, fallback));
  const body = asRecord(data);
  const message = typeof body?.message === "string" ? body.message : undefined;
  // Text in place of a record is a page of some gateway: the service has not answered.
  if (!body || body.success === false || (needsPayload && !body.payload))
    throw new Error(message || fallback);
  return { message, payload: body.payload };
}

/** The reason of a failure: its own message, else that of the reply it carries. */
function errorMessage(failure: unknown, fallback: string): string {
  if (failure instanceof Error && failure.message) return failure.message;
  if (typeof failure === "string" && failure) return failure;
  const { message, value } = asRecord(failure) ?? {};
  if (typeof message === "string") return message;
  if (typeof value === "string" && value) return value;
  const inner = asRecord(value)?.message;
  return typeof inner === "string" ? inner : fallback;
}

export function showFailure(error: unknown, fallback: string) {
  // A toast drops a text that is not Persian, and would be left with its title.
  const text2 = sanitizeUserFacingMessage(errorMessage(error, fallback)) ?? fallback;
  Toast.show({ type: "error", text1: "خطا", text2 });
}
