/*
 * Turns replies of the online order service into either a payload with a message or a thrown
 * `OnlineOrderError`. Callers of `unwrap` thus handle failures in one way, and the two helpers at
 * the end read the code and the text back from whatever was caught.
 */
import { asRecord, getUserFacingErrorMessage, sanitizeUserFacingMessage } from "@/core/errors";
import type { ApiResult } from "@/core/http/api";
import { normaliseDates } from "@/domain/orders/online-order";

export class OnlineOrderError extends Error {
  override readonly name = "OnlineOrderError";

  constructor(
    message: string,
    /** The service's code, or "FORBIDDEN" where the user lacks the right. */
    readonly code: string | null,
  ) {
    super(message);
  }
}

export type OnlineOrderReply = { payload: unknown; message: string };

const textOf = (value: unknown) => (typeof value === "string" ? value : null);

export function unwrap(result: ApiResult<unknown>, fallback: string): OnlineOrderReply {
  const { error } = result;
  const reply = asRecord(error ? error.value : result.data);
  const code = textOf(reply?.error);
  const message = sanitizeUserFacingMessage(textOf(reply?.message));
  if (error) {
    // A missing business selection also arrives as 403, but it keeps its own code so that callers
    // can tell it from a missing right.
    if (error.status === 403 && code !== "BUSINESS_SELECTION_REQUIRED")
      throw new OnlineOrderError("برای این کار دسترسی ندارید.", "FORBIDDEN");
    throw new OnlineOrderError(message ?? getUserFacingErrorMessage(error, fallback), code);
  }
  if (!reply) throw new OnlineOrderError(fallback, null);
  // Only an explicit false counts as failure; a reply without `success` passes.
  if (reply.success === false) throw new OnlineOrderError(message ?? fallback, code);
  return { payload: normaliseDates(reply.payload), message: textOf(reply.message) ?? "" };
}

export function onlineOrderErrorCode(error: unknown): string | null {
  return error instanceof OnlineOrderError ? error.code : null;
}

export function onlineOrderErrorMessage(error: unknown, fallback: string): string {
  return (error instanceof Error && error.message) || fallback;
}
