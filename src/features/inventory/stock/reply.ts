import { asRecord } from "@/core/errors";
import type { ApiResult } from "@/core/http/api";

const UNKNOWN_ERROR = "خطای نامشخص";

/** Its message is for the user. */
export class StockRequestError extends Error {
  readonly name = "StockRequestError";

  constructor(
    message: string,
    readonly code: string | null = null,
  ) {
    super(message);
  }
}

export function payloadOf(result: ApiResult<unknown>): unknown {
  const failure = stockFailureMessage(result);
  if (failure) throw new StockRequestError(failure, stockFailureCode(result));
  const reply = asRecord(result.data);
  if (reply && "payload" in reply) return reply.payload;
  throw new StockRequestError("پاسخ سرور نامعتبر است");
}

export function stockFailureMessage(result: ApiResult<unknown>): string | null {
  if (result.error) return innermostMessage(result.error) ?? UNKNOWN_ERROR;
  const reply = asRecord(result.data);
  return reply?.success === false ? (textOf(reply.message) ?? UNKNOWN_ERROR) : null;
}

export const stockFailureCode = (result: ApiResult<unknown>): string | null =>
  outermostCode(result.error) ?? outermostCode(result.data);

const textOf = (value: unknown): string | null => (typeof value === "string" && value ? value : null);

function innermostMessage(failure: unknown): string | null {
  const record = asRecord(failure);
  if (!record) return textOf(failure);
  const message = textOf(record.message);
  return innermostMessage(record.value) ?? (message === "[object Object]" ? null : message);
}

function outermostCode(failure: unknown): string | null {
  const record = asRecord(failure);
  return record ? (textOf(record.error) ?? textOf(record.code) ?? outermostCode(record.value)) : null;
}
