import { CURRENCY_RATE_REQUIRED, CURRENCY_RATE_REQUIRED_MESSAGE } from "@/domain/money/rate-required";

export const NETWORK_ERROR_MESSAGE = "اتصال به سرور برقرار نشد. اینترنت را بررسی کنید و دوباره تلاش کنید.";
export const TIMEOUT_ERROR_MESSAGE = "ارتباط با سرور بیش از حد طول کشید. لطفاً دوباره تلاش کنید.";
const PHONE_FULL_MESSAGE = "حافظهٔ گوشی پر است. کمی فضا خالی کنید و دوباره تلاش کنید.";
export const GENERIC_ERROR_MESSAGE = "مشکلی پیش آمد. لطفاً دوباره تلاش کنید.";

export type NetworkFailureKind = "timeout" | "offline";

/** The server sent no complete reply: the connection failed, the request timed out or a gateway replied instead. */
export class NetworkRequestError extends Error {
  readonly kind: NetworkFailureKind;

  constructor(kind: NetworkFailureKind, options?: { cause?: unknown }) {
    super(kind === "timeout" ? TIMEOUT_ERROR_MESSAGE : NETWORK_ERROR_MESSAGE);
    this.name = "NetworkRequestError";
    this.kind = kind;
    if (options && "cause" in options) this.cause = options.cause;
  }

  toString() {
    return this.message;
  }
}

/** Error codes with a message of our own, which replaces the text in the reply. */
const KNOWN_CODES = new Map([[CURRENCY_RATE_REQUIRED as string, CURRENCY_RATE_REQUIRED_MESSAGE as string]]);

const NETWORK_PATTERNS = [
  /fetch failed/i,
  /failed to fetch/i,
  /network request failed/i,
  /network\s?error/i,
  /could not connect/i,
  /internet connection/i,
  /connection (was )?(lost|refused|reset|closed)/i,
  /\bE(CONNREFUSED|CONNRESET|NOTFOUND|HOSTUNREACH|NETUNREACH|TIMEDOUT)\b/,
  /NSURLErrorDomain/,
  /UnexpectedException/,
  /\bload failed\b/i,
  /socket/i,
  /hostname could not be found/i,
  /unable to resolve host/i,
  /server with the specified hostname/i,
];
const TIMEOUT_PATTERN = /timed?\s?out/i;
/** Matches errors about the phone's own storage, but not the service's disk errors, which are worded differently. */
const PHONE_FULL_PATTERN = /disk is full|disk I\/O error|ENOSPC \(/;
const PERSIAN_TEXT = /[\u0600-\u06FF\uFB50-\uFDFF\uFE70-\uFEFF]/;

/** How many levels deep to search a reply for its error message and code. Anything deeper is data, not an error. */
const MAX_DEPTH = 3;

export function asRecord(value: unknown): Record<string, unknown> | undefined {
  return typeof value === "object" && value !== null ? (value as Record<string, unknown>) : undefined;
}

export function extractMessage(failure: unknown, depth = 0): string | undefined {
  if (depth > MAX_DEPTH) return undefined;
  if (typeof failure === "string") return failure;
  if (failure instanceof NetworkRequestError) return failure.message;
  const record = asRecord(failure);
  if (!record) return undefined;
  const inner = extractMessage(record.value, depth + 1);
  if (inner) return inner;
  if (typeof record.message === "string" && record.message.trim()) return record.message;
  return extractMessage(record.error, depth + 1) ?? extractMessage(record.data, depth + 1);
}

export function findErrorCode(failure: unknown, depth = 0): string | undefined {
  const record = depth > MAX_DEPTH ? undefined : asRecord(failure);
  if (!record) return undefined;
  for (const code of [record.code, record.error]) {
    if (typeof code === "string" && KNOWN_CODES.has(code)) return code;
  }
  return (
    findErrorCode(record.value, depth + 1) ??
    findErrorCode(record.data, depth + 1) ??
    findErrorCode(record.error, depth + 1)
  );
}

export function knownErrorCodeMessage(failure: unknown): string | undefined {
  const code = findErrorCode(failure);
  return code === undefined ? undefined : KNOWN_CODES.get(code);
}

export function isNetworkFailureMessage(text: string): boolean {
  return NETWORK_PATTERNS.some((pattern) => pattern.test(text));
}

export function isNetworkFailure(failure: unknown): boolean {
  if (failure instanceof NetworkRequestError) return true;
  if (asRecord(failure)?.value instanceof NetworkRequestError) return true;
  const text = extractMessage(failure);
  return Boolean(text) && isNetworkFailureMessage(text as string);
}

/**
 * Returns the text to show the user for an error message: our own text if the phone's storage is full, the connection
 * failed or the request timed out; the message itself if it is in Persian; otherwise undefined.
 */
export function sanitizeUserFacingMessage(text: string | null | undefined): string | undefined {
  const message = text?.trim();
  if (!message || message === "[object Object]") return undefined;
  if (PHONE_FULL_PATTERN.test(message)) return PHONE_FULL_MESSAGE;
  const timedOut = TIMEOUT_PATTERN.test(message);
  if (isNetworkFailureMessage(message)) return timedOut ? TIMEOUT_ERROR_MESSAGE : NETWORK_ERROR_MESSAGE;
  if (PERSIAN_TEXT.test(message)) return message;
  return timedOut ? TIMEOUT_ERROR_MESSAGE : undefined;
}

export function getUserFacingErrorMessage(
  failure: unknown,
  fallback: string = GENERIC_ERROR_MESSAGE,
): string {
  return knownErrorCodeMessage(failure) ?? sanitizeUserFacingMessage(extractMessage(failure)) ?? fallback;
}
