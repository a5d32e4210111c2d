/*
 * Turns the result of an API call into its payload, or throws one Error whose text can be shown to
 * the user. A failed request is thrown first, then a reply that reports no success; both use the
 * caller's fallback when no usable message is found.
 */
import { asRecord } from "@/core/errors";
import type { ApiResult } from "@/core/http/api";

const NO_MESSAGE = "[object Object]";

export function paymentSettingsError(failure: unknown, fallback: string): string {
  if (typeof failure === "string") return failure;
  const record = asRecord(failure);
  // A message inside `value` wins over the outer one.
  const said = asRecord(record?.value)?.message;
  if (typeof said === "string") return said;
  const message = record?.message;
  return typeof message === "string" && message !== NO_MESSAGE ? message : fallback;
}

/** The reply's body; what the request itself could not do is thrown as one sentence. */
export function bodyOf({ data, error }: ApiResult<unknown>, fallback: string): Record<string, unknown> {
  if (error) throw new Error(paymentSettingsError(error, fallback));
  return asRecord(data) ?? {};
}

export function refusal(reply: Record<string, unknown>, fallback: string): Error {
  return new Error(typeof reply.message === "string" && reply.message ? reply.message : fallback);
}

export function unwrapPaymentSettingsPayload(result: ApiResult<unknown>, fallback: string): unknown {
  const reply = bodyOf(result, fallback);
  // Only undefined counts as a missing payload, so null is returned as a valid one.
  if (reply.success === false || reply.payload === undefined) throw refusal(reply, fallback);
  return reply.payload;
}
