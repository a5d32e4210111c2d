import {
  asRecord,
  getUserFacingErrorMessage,
  NetworkRequestError,
  sanitizeUserFacingMessage,
} from "../errors";
import type { ApiResult } from "./api";
import type { Read } from "./shape";

/**
 * "refused": the service did nothing. "unanswered": it may have done it. "unreadable": it accepted, but the reply is
 * not what was asked for.
 */
export type FailureKind = "refused" | "unanswered" | "unreadable";

/** Why a request came to nothing. The message is a sentence for the user. */
export class ApiError extends Error {
  override readonly name = "ApiError";

  constructor(
    message: string,
    readonly kind: FailureKind,
    readonly status: number,
    /** The service's word for the reason. */
    readonly code: string | null = null,
    options?: ErrorOptions,
  ) {
    super(message, options);
  }
}

export type Reply<T> = {
  payload: T;
  /** What the service has to say to the user; empty when it is silent, or not in Persian. */
  message: string;
  /** The whole reply, for what stands beside the payload. */
  sent: Record<string, unknown>;
};

/** Reads a reply. A refusal, also one under a good status, and whatever `read` throws over end as one `ApiError`. */
export function readReply<T>(result: ApiResult<unknown>, fallback: string, read: Read<T>): Reply<T> {
  if (result.error) throw failureOf(result.error.value, result.status, fallback);
  const { data, status } = result;
  const sent = asRecord(data) ?? {};
  if (sent.success === false) throw failureOf(data, status, fallback);
  // Some replies are the record itself.
  const payload = "payload" in sent || "success" in sent ? sent.payload : data;
  try {
    // Text in place of a record is the page of some gateway, or a reply that was cut short.
    if (typeof data === "string" && data) throw new TypeError("text in place of a record");
    return { payload: read(payload), message: sanitizeUserFacingMessage(textOf(sent.message)) ?? "", sent };
  } catch (cause) {
    throw new ApiError(fallback, "unreadable", status, null, { cause });
  }
}

export const codeOf = (error: unknown): string | null => (error instanceof ApiError ? error.code : null);

/** Whether nothing was done, so that the same may be sent anew. */
export const isRefused = (error: unknown): boolean => error instanceof ApiError && error.kind === "refused";

/** Whether the service itself refused: a gateway that turns requests away gives no reason, or only that there were many. */
export const isRefusedForReason = (error: unknown): boolean =>
  error instanceof ApiError && error.kind === "refused" && error.code !== null && error.status !== 429;

/** Whether it may have been done: whoever sends it again has to look first. */
export const isInDoubt = (error: unknown): boolean => error instanceof ApiError && error.kind !== "refused";

/** Whether the user lacks a right. */
export function isForbidden(error: unknown): error is ApiError {
  if (!(error instanceof ApiError)) return false;
  return error.status === 403
    ? error.code !== "BUSINESS_SELECTION_REQUIRED"
    : error.kind === "refused" && FORBIDDEN_CODES.includes(error.code ?? "");
}

/** Whether the service refused a command because an earlier try of it was carried out. */
export const isDoneBefore = (error: unknown): boolean => DONE_BEFORE_CODES.includes(codeOf(error) ?? "");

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

/** A record that comes with a refusal has a title and a code of its own. */
function reasonIn(payload: unknown) {
  const { error, message } = asRecord(payload) ?? {};
  return { error, message };
}

/** Replies wrap their reason a few levels deep; anything deeper is not a reason but data. */
const MAX_DEPTH = 4;

/** Not the name of a status, such as "Conflict": the reason stands beside it then, perhaps in an English sentence. */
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

/** Some services put their sentence elsewhere than in the message. */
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
