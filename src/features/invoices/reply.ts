import { asRecord } from "@/core/errors";
import type { ApiResult } from "@/core/http/api";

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
export function errorMessage(failure: unknown, fallback: string): string {
  if (failure instanceof Error && failure.message) return failure.message;
  if (typeof failure === "string" && failure) return failure;
  const { message, value } = asRecord(failure) ?? {};
  if (typeof message === "string") return message;
  if (typeof value === "string" && value) return value;
  const inner = asRecord(value)?.message;
  return typeof inner === "string" ? inner : fallback;
}
