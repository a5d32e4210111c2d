export type MoneyErrorCode =
  | "MONEY_OUT_OF_RANGE"
  | "MONEY_INVALID_AMOUNT"
  | "MONEY_INVALID_QUANTITY"
  | "MONEY_INVALID_PERCENT"
  | "MONEY_INVALID_CURRENCY"
  | "MONEY_INVALID_PRECISION"
  | "MONEY_INVALID_INPUT"
  | "MONEY_INVALID_RATE"
  | "MONEY_RATE_MISSING"
  | "MONEY_ALLOCATION_IMPOSSIBLE"
  | "MONEY_NEGATIVE_TOTAL"
  | "CURRENCY_MISMATCH"
  | "BOUNDARY_CURRENCY_UNSUPPORTED"
  | "BOUNDARY_INEXACT";

/** Thrown for invalid input, such as amounts or rates, and for impossible calculations. `message` is for the user. */
export class MoneyError extends Error {
  override readonly name = "MoneyError";

  constructor(
    readonly code: MoneyErrorCode,
    message: string,
  ) {
    super(message);
  }
}

export const invalidInput = (message: string) => new MoneyError("MONEY_INVALID_INPUT", message);
