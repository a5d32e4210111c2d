import {
  asRecord,
  getUserFacingErrorMessage,
  NetworkRequestError,
  sanitizeUserFacingMessage,
} from "../errors";
import type { ApiResult } from "./api";
import type { Read } from "./shape";

/**
 * "refused": the request was rejected, and the service did nothing. "unanswered": the service may have carried it out.
 * "unreadable": the service accepted the request, but the reply does not have the expected shape.
 */
export type FailureKind = "refused" | "unanswered" | "unreadable";

/** A failed request. The message is a text for the user. */
export class ApiError extends Error {
  override readonly name = "ApiError";

  constructor(
    message: string,
    readonly kind: FailureKind,
    readonly status: number,
    /** The service's error code, such as "FORBIDDEN"; null if it sent none. */
    readonly code: string | null = null,
    options?: ErrorOptions,
  ) {
    super(message, options);
  }
}

export type Reply<T> = {
  payload: T;
  /** The service's message for the user; empty if it sent none, or none in Persian. */
  message: string;
  /** The whole reply, for fields next to the payload. */
  sent: Record<string, unknown>;
};

/** Reads a reply. Throws an `ApiError` for any failure, even one with status 200, and if `read` rejects the payload. */
export function readReply<T>(result: ApiResult<unknown>, fallback: string, read: Read<T>): Reply<T> {
  if (result.error) throw failureOf(result.error.value, result.status, fallback);
  const { data, status } = result;
  const sent = asRecord(data) ?? {};
  if (sent.success === false) throw failureOf(data, status, fallback);
  // Some replies have no envelope, but are the payload itself.
  const payload = "payload" in sent || "success" in sent ? sent.payload : data;
  try {
    // Text in place of a record is a gateway's HTML page, or a truncated reply.
    if (typeof data === "string" && data) throw new TypeError("text in place of a record");
    return { payload: read(payload), message: sanitizeUserFacingMessage(textOf(sent.message)) ?? "", sent };
  } catch (cause) {
    throw new ApiError(fallback, "unreadable", status, null, { cause });
  }
}

export const codeOf = (error: unknown): string | null => (error instanceof ApiError ? error.code : null);

/** Whether the service did nothing, so that the same request can safely be sent again. */
export const isRefused = (error: unknown): boolean => error instanceof ApiError && error.kind === "refused";

/**
 * Whether the service itself rejected the request. False for rejections with status 429 or without an error code, which
 * may come from a gateway.
 */
export const isRefusedForReason = (error: unknown): boolean =>
  error instanceof ApiError && error.kind === "refused" && error.code !== null && error.status !== 429;

/** Whether the request may have been carried out. Check that before sending it again. */
export const isInDoubt = (error: unknown): boolean => error instanceof ApiError && error.kind !== "refused";

/** Whether the service denied access, usually because the user lacks a permission. */
export function isForbidden(error: unknown): error is ApiError {
  if (!(error instanceof ApiError)) return false;
  return error.status === 403
    ? error.code !== "BUSINESS_SELECTION_REQUIRED"
    : error.kind === "refused" && FORBIDDEN_CODES.includes(error.code ?? "");
}

/** Whether the service rejected a command because an earlier attempt at it was carried out. */
export const wasAlreadyCarriedOut = (error: unknown): boolean =>
  DONE_BEFORE_CODES.includes(codeOf(error) ?? "");

export const NO_ACCESS_MESSAGE = "دسترسی ندارید";
const FORBIDDEN_CODES = ["ACCOUNTING_NOT_ACTIVE", "DATA_SCOPE_DENIED", "FORBIDDEN", "PERMISSION_DENIED"];
const DONE_BEFORE_CODES = ["OPEN_BALANCE_CONFLICT", "OPEN_BALANCE_IDEMPOTENCY_CONFLICT"];

export function failureOf(value: unknown, status: number, fallback: string): ApiError {
  const body = asRecord(value);
  const code = codeIn(body);
  const isOpen =
    value instanceof NetworkRequestError ||
    status === 408 ||
    status >= 500 ||
    DONE_BEFORE_CODES.includes(code ?? "");
  const error = new ApiError(
    getUserFacingErrorMessage(value, sentenceIn(body) ?? ""),
    isOpen ? "unanswered" : "refused",
    status,
    code,
    value instanceof Error ? { cause: value } : undefined,
  );
  error.message ||= isForbidden(error) ? NO_ACCESS_MESSAGE : fallback;
  return error;
}

const textOf = (value: unknown) => (typeof value === "string" ? value : undefined);

/** Keeps only `error` and `message`. If the payload is a record, its `title` and `code` are not about the error. */
function reasonIn(payload: unknown) {
  const { error, message } = asRecord(payload) ?? {};
  return { error, message };
}

/** How many levels deep to search a reply for its error message and code. Anything deeper is data, not an error. */
const MAX_DEPTH = 4;

/** Matches codes, but not status names such as "Conflict". The code is then in another field or in a sentence. */
const CODE = /^(?![A-Z][a-z])[\w.:-]+$/;
const CODE_IN_SENTENCE = /\b[A-Z]+(_[A-Z]+)+\b/;

function codeIn(value: unknown, depth = 0): string | null {
  const body = depth > MAX_DEPTH ? undefined : asRecord(value);
  if (!body) return null;
  const code = [body.error, body.code]
    .map((word) => textOf(word)?.trim() ?? "")
    .find((word) => CODE.test(word));
  if (code) return code;
  const inside = [body.error, body.value, body.body, body.data, reasonIn(body.payload)];
  return (
    CODE_IN_SENTENCE.exec(textOf(body.message) ?? "")?.[0] ??
    inside.reduce<string | null>((found, inner) => found ?? codeIn(inner, depth + 1), null)
  );
}

/** Finds the text for the user, which some replies have in a field other than `message`. */
function sentenceIn(value: unknown, depth = 0): string | undefined {
  if (typeof value === "string") return sanitizeUserFacingMessage(value);
  const body = depth > MAX_DEPTH ? undefined : asRecord(value);
  if (!body) return undefined;
  const { message, error, detail, reason, title, payload, errors } = body;
  const inside = [
    message,
    error,
    detail,
    reason,
    title,
    reasonIn(payload),
    ...Object.values(asRecord(errors) ?? [errors]),
  ];
  return inside.reduce<string | undefined>(
    (found, inner) => found ?? sentenceIn(inner, depth + 1),
    undefined,
  );
}
