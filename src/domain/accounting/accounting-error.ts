/** Default messages, for errors that are thrown without one. */
export const ACCOUNTING_ERROR_MESSAGES = {
  PLAN_INVALID: "شرایط اقساط معتبر نیست.",
} as const;

export type AccountingErrorCode = keyof typeof ACCOUNTING_ERROR_MESSAGES;

/** `message` is shown to the user; `details` contains the values that caused the error. */
export class AccountingError extends Error {
  override readonly name = "AccountingError";

  constructor(
    readonly code: AccountingErrorCode,
    message: string = ACCOUNTING_ERROR_MESSAGES[code],
    readonly details?: Readonly<Record<string, unknown>>,
  ) {
    super(message);
  }

  /** The response body with which the service reports this error. */
  toResponse() {
    const response = { success: false, message: this.message, error: this.code };
    return this.details ? { ...response, details: this.details } : response;
  }
}
