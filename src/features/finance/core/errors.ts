import { sanitizeUserFacingMessage } from "@/core/errors";

export const FINANCE_NO_ACCESS_MESSAGE = "دسترسی ندارید";

/** The user may not see or do this. It is never retried. */
export class FinanceAccessError extends Error {
  readonly code: string | undefined;

  constructor(message?: string, code?: string) {
    super(sanitizeUserFacingMessage(message) ?? FINANCE_NO_ACCESS_MESSAGE);
    this.name = "FinanceAccessError";
    this.code = code;
  }
}

/** Every other failure of a finance request. The message is for the user. */
export class FinanceApiError extends Error {
  readonly code: string | undefined;
  /** The HTTP status, when it told of the failure. */
  readonly status: number | undefined;

  constructor(message: string, { code, status }: { code?: string; status?: number } = {}) {
    super(message);
    this.name = "FinanceApiError";
    this.code = code;
    this.status = status;
  }
}

export function isFinanceAccessError(error: unknown): error is FinanceAccessError {
  return error instanceof FinanceAccessError;
}
