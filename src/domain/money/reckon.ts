import { type FinanceMoneyValue, parseMoney } from "../accounting/money-values";
import { parseScaled, scaledToString } from "./amount";
import { MAX_CURRENCY_PRECISION } from "./currency";

// Adds and subtracts amounts in major units without floating-point errors, by calculating with integers.
// With plain numbers, 100.3 - 50.1 is 50.199999999999996.

/** Returns null if an amount is missing or unreadable, because a sum without it would look right but be wrong. */
export function sumOf(
  values: readonly FinanceMoneyValue[],
  precision = MAX_CURRENCY_PRECISION,
): number | null {
  let sum = 0n;
  for (const value of values) {
    const units = parseScaled(parseMoney(value).toFixed(precision), precision);
    if (units === null) return null;
    sum += units;
  }
  return Number(scaledToString(sum, precision));
}

export function difference(
  from: FinanceMoneyValue,
  what: FinanceMoneyValue,
  precision?: number,
): number | null {
  return sumOf([from, -parseMoney(what)], precision);
}
