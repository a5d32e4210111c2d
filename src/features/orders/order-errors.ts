import { asRecord, knownErrorCodeMessage } from "@/core/errors";
import { isSalePriceChangedFailure } from "./price-changed";

/** A refused order, with the service's code for those who react to it. */
export class OrderCreateError extends Error {
  override readonly name = "OrderCreateError";

  constructor(
    message: string,
    readonly code: string | null,
    /** Of the reply: a refusal may also come with a good one. */
    readonly status = 200,
  ) {
    super(message);
  }
}

export const CREDIT_LIMIT_EXCEEDED = "CREDIT_LIMIT_EXCEEDED";
/** The key of the sale was used already: the sale is recorded. */
export const SALE_KEY_CONFLICT_CODES = [
  "OPEN_BALANCE_CONFLICT",
  "OPEN_BALANCE_IDEMPOTENCY_CONFLICT",
] as const;

const MAX_DEPTH = 4;
const isText = (value: unknown): value is string => typeof value === "string";

export function parseApiError(failure: unknown): string {
  const record = asRecord(failure);
  const texts = [failure, record?.message, record?.value, asRecord(record?.value)?.message];
  return texts.find(isText) ?? "خطای نامشخص";
}

export function findApiErrorCode(value: unknown, depth = 0): string | null {
  const record = depth > MAX_DEPTH ? undefined : asRecord(value);
  if (!record) return null;
  const own = [record.error, record.code].filter(isText).find((text) => text.trim());
  if (own) return own.trim();
  for (const member of ["error", "value", "body", "data", "payload"]) {
    const code = findApiErrorCode(record[member], depth + 1);
    if (code) return code;
  }
  return null;
}

export function asOrderCreateError(failure: unknown): OrderCreateError {
  return new OrderCreateError(
    knownErrorCodeMessage(failure) ?? parseApiError(failure),
    findApiErrorCode(failure),
    Number(asRecord(failure)?.status),
  );
}

/** What a reply refuses although it came with a good status. */
export function failedServiceResponse(reply: unknown): { message: string; code: string | null } | null {
  const body = asRecord(reply);
  if (body?.success !== false) return null;
  const message = isText(body.message) ? body.message : "ثبت سفارش ناموفق بود";
  return { message: knownErrorCodeMessage(body) ?? message, code: isText(body.error) ? body.error : null };
}

export function orderErrorCode(error: unknown): string | null {
  return error instanceof OrderCreateError ? error.code : null;
}

/** Whether the order is surely not recorded: the service says why, and has not broken down over it. */
export const isOrderRefused = (error: unknown) =>
  error instanceof OrderCreateError && error.code !== null && error.status < 500;

export function saleKeyConflictCode(error: unknown): string | null {
  return SALE_KEY_CONFLICT_CODES.find((code) => code === orderErrorCode(error)) ?? null;
}

export const isOrderPriceChangedError = (error: unknown) => isSalePriceChangedFailure(error);
