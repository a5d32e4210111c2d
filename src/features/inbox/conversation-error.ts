/*
 * Turns an API result into its payload or a thrown `ConversationApiError`. `unwrap` decides
 * between them, and `isPermissionError` lets a caller recognise status 403.
 */
import { asRecord } from "@/core/errors";
import type { ApiResult } from "@/core/http/api";

const NO_ANSWER = "ارتباط با سرور برقرار نشد. دوباره تلاش کنید.";

/** Without a status when no answer came at all: the request may have been carried out. */
export class ConversationApiError extends Error {
  override name = "ConversationApiError";
  constructor(
    message: string,
    readonly status: number | null,
    readonly code: string | null,
  ) {
    super(message);
  }
}

export const isPermissionError = (error: unknown) =>
  error instanceof ConversationApiError && error.status === 403;

export function unwrap<T>({ data, error, status }: ApiResult<unknown>): T {
  const body = asRecord(error ? error.value : data);
  // A result without an error still throws if its body does not say `success: true`.
  if (!error && body?.success === true) return body.payload as T;
  const { message } = body ?? {};
  // An `Error` as the error's value leads to a null status. A missing or blank message is replaced
  // by `NO_ANSWER`.
  throw new ConversationApiError(
    typeof message === "string" && message.trim() ? message : NO_ANSWER,
    error?.value instanceof Error ? null : status,
    typeof body?.error === "string" ? body.error : null,
  );
}
