/*
 * Validates the amounts and percentages of a sales document and turns them into plain non-negative
 * values. A discount given either way becomes a `Portion`, which `portionOf` resolves once the
 * base is known.
 */
import { type Amount, HUNDRED_PERCENT, type Percent, percentOf } from "./amount";
import { amountIn } from "./currency";
import { invalidInput, MoneyError } from "./money-error";
import type { AmountOrPercent } from "./sales-totals-types";

// The `label` parameter of these functions names the value in error messages.

export const isGiven = <T>(value: T): value is NonNullable<T> => value !== undefined && value !== null;

export function readAmount(value: unknown, currency: string, label: string): Amount {
  const isPossible = typeof value === "bigint" || (typeof value === "object" && value !== null);
  // Values of other types become -1n, so that they meet the same refusal as negative amounts.
  const amount = isPossible ? amountIn(value, currency, label) : -1n;
  if (amount < 0n) throw invalidInput(`${label} باید مبلغ نامنفی باشد.`);
  return amount;
}

export function readPercent(value: unknown, label: string): Percent {
  if (typeof value !== "bigint" || value < 0n || value > HUNDRED_PERCENT) {
    throw new MoneyError("MONEY_INVALID_PERCENT", `${label} باید درصدی بین ۰ تا ۱۰۰ باشد.`);
  }
  return value;
}

/** A fixed amount, or a percentage of a base that is not known yet. */
export type Portion = { amount: Amount; percent: null } | { amount: null; percent: Percent };

export function readPortion({ amount, percent }: AmountOrPercent, currency: string, label: string): Portion {
  // Equal means both or neither are given. Null counts as missing, but 0n counts as given.
  if (isGiven(amount) === isGiven(percent)) {
    throw invalidInput(`${label} باید دقیقاً یکی از مبلغ یا درصد را داشته باشد.`);
  }
  return isGiven(amount)
    ? { amount: readAmount(amount, currency, label), percent: null }
    : { amount: null, percent: readPercent(percent, label) };
}

/**
 * A fixed amount is returned even if it exceeds `base`, so callers must limit it themselves.
 */
export const portionOf = (base: Amount, portion: Portion): Amount =>
  portion.percent === null ? portion.amount : percentOf(base, portion.percent);
