import { asRecord } from "@/core/errors";
import type { ApiResult } from "@/core/http/api";

// The replies of deposits, instalments and open balances. The service refuses a request under a good status and
// with a code; any other failure leaves open whether the request was carried out, and has none.

export type ServiceReply = { payload: unknown; message: string | null };

/** The error class of one of these services: its message is for the user. */
type ServiceError = new (message: string, code: string | null, status: number | null) => Error;

const textOf = (value: unknown) => (typeof value === "string" && value.trim() ? value : null);

export function readServiceReply(
  { data, error }: ApiResult<unknown>,
  fallback: string,
  ServiceError: ServiceError,
): ServiceReply {
  if (error) {
    const message = textOf(error.value) ?? textOf(asRecord(error.value)?.message);
    throw new ServiceError(message ?? fallback, null, error.status);
  }
  const reply = asRecord(data);
  if (!reply) throw new ServiceError(fallback, null, null);
  const message = textOf(reply.message);
  if (reply.success === false) throw new ServiceError(message ?? fallback, textOf(reply.error), null);
  return { payload: reply.payload, message };
}
