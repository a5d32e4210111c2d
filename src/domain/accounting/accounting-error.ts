/** Default texts, for failures that are raised without a sentence of their own. */
export const ACCOUNTING_ERROR_MESSAGES = {
  PLAN_INVALID: "شرایط اقساط معتبر نیست.",
} as const;

export type AccountingErrorCode = keyof typeof ACCOUNTING_ERROR_MESSAGES;

/** Its message is for the user; `details` holds the values that caused the failure. */
export class AccountingError extends Error {
  override readonly name = "AccountingError";

  constructor(
    readonly code: AccountingErrorCode,
    message: string = ACCOUNTING_ERROR_MESSAGES[code],
    readonly details?: Readonly<Record<string, unknown>>,
  ) {
    super(message);
  }

  /** The failure envelope in which the service sends it. */
  toResponse() {
    const response = { success: false, message: this.message, error: this.code };
    return this.details ? { ...response, details: this.details } : response;
  }
}
