import { asRecord } from "../errors";
import type { ApiResult } from "./api";
import { ApiError } from "./read-payload";

/** The text of a failure as it came, for toasts; `fallback` when it has none. */
export function parseApiError(failure: unknown, fallback: string): string {
  if (typeof failure === "string") return failure;
  const record = asRecord(failure);
  if (typeof record?.message === "string") return record.message;
  const { message } = asRecord(record?.value) ?? {};
  return typeof message === "string" ? message : fallback;
}

/** The reply's payload, null included; throws what the server or the connection said otherwise. */
export function unwrapDashboardPayload(result: ApiResult<unknown>, fallback: string): unknown {
  if (result.error) {
    throw new ApiError(parseApiError(result.error, fallback), result.status, result.error.value);
  }
  const reply = asRecord(result.data);
  if (reply && reply.success !== false && "payload" in reply) return reply.payload;
  const message = typeof reply?.message === "string" && reply.message ? reply.message : fallback;
  throw new ApiError(message, result.status, result.data);
}
