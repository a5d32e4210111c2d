/*
 * Turns the result of a finance request into its payload and message, or throws. An HTTP error
 * goes to `failureOf`, where status 403 decides about access, and a reply with `success: false`
 * goes to `refusalOf`, where the code decides. Both read code and text with the same small
 * helpers, so blank or unsuitable texts give way to the next candidate and finally to the caller's
 * fallback.
 */
import { asRecord, getUserFacingErrorMessage, sanitizeUserFacingMessage } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import { FinanceAccessError, FinanceApiError } from "./errors";

/** Where the paths of all finance requests begin. */
export const financeV0 = api.v0;
export const treasuryV0 = api.v0.treasury;

export type FinanceReply<T> = { payload: T; message: string };

/**
 * Consulted only for refusals that come without an HTTP error.
 */
const ACCESS_CODES = ["ACCOUNTING_NOT_ACTIVE", "DATA_SCOPE_DENIED", "FORBIDDEN", "PERMISSION_DENIED"];
/** Asks for another business, which the HTTP client sees to. */
const BUSINESS_SELECTION_REQUIRED = "BUSINESS_SELECTION_REQUIRED";

/** The payload of a finance reply with the server's message, or one of the two finance errors. */
export function unwrapEnvelope<T = unknown>(result: ApiResult<unknown>, fallback: string): FinanceReply<T> {
  if (result.error) throw failureOf(result.error, fallback);
  const envelope = asRecord(result.data);
  if (!envelope) throw new FinanceApiError(fallback);
  if (envelope.success === false) throw refusalOf(envelope, fallback);
  // Compared with null and undefined explicitly, because 0, false and an empty text are valid
  // payloads.
  if (envelope.payload === null || envelope.payload === undefined) {
    throw new FinanceApiError(readable(envelope.message) ?? fallback);
  }
  return { payload: envelope.payload as T, message: nonBlank(envelope.message) ?? "" };
}

function failureOf(error: { status: number; value: unknown }, fallback: string): Error {
  const { status } = error;
  const body = asRecord(error.value);
  const code = body && codeOf(body);
  // Here the status decides, whatever the code says.
  if (status === 403 && code !== BUSINESS_SELECTION_REQUIRED) {
    // The message needs no `readable` here, since the constructor of `FinanceAccessError`
    // sanitizes it and has its own default.
    return new FinanceAccessError(nonBlank(body?.message), code);
  }
  const message = body ? reasonOf(body, fallback) : getUserFacingErrorMessage(error, fallback);
  return new FinanceApiError(message, { code, status });
}

function refusalOf(envelope: Record<string, unknown>, fallback: string): Error {
  const code = codeOf(envelope);
  return code && ACCESS_CODES.includes(code)
    ? new FinanceAccessError(nonBlank(envelope.message), code)
    : new FinanceApiError(reasonOf(envelope, fallback), { code });
}

/**
 * A blank `error` does not hide the code: `{ error: " ", code: "DATA_SCOPE_DENIED" }` gives
 * DATA_SCOPE_DENIED.
 */
const codeOf = (body: Record<string, unknown>) => nonBlank(body.error) ?? nonBlank(body.code);

/**
 * `error` may hold a code or a sentence. For `error: "LIMIT"` with a Persian message, sanitizing
 * drops LIMIT and the message is used.
 */
const reasonOf = (body: Record<string, unknown>, fallback: string) =>
  readable(body.error) ?? readable(body.message) ?? fallback;

const readable = (value: unknown) => sanitizeUserFacingMessage(nonBlank(value));

function nonBlank(value: unknown): string | undefined {
  return typeof value === "string" && value.trim() ? value : undefined;
}
