/*
 * Compares two amounts and puts the result into words. moneyDelta computes the figures, and
 * deltaArrow and describeDelta turn them into a symbol and a phrase.
 */
import { type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import { toPersianNumber } from "@/domain/dates/finance-labels";

export type DeltaDirection = "up" | "down" | "flat" | "unknown";

export interface MoneyDelta {
  current: number;
  previous: number;
  change: number;
  /** Null if the previous amount is 0. */
  percent: number | null;
  direction: DeltaDirection;
}

/**
 * Dividing by the absolute previous amount keeps the percentage's sign equal to the change's: from
 * -200 to -150 is +50, or 25 % up.
 */
export function moneyDelta(now: FinanceMoneyValue, before: FinanceMoneyValue): MoneyDelta {
  const current = parseMoney(now);
  const previous = parseMoney(before);
  const change = current - previous;
  return {
    current,
    previous,
    change,
    percent: previous === 0 ? null : (change / Math.abs(previous)) * 100,
    direction: directionOf(change),
  };
}

/**
 * NaN fails all three comparisons and so ends as "unknown".
 */
function directionOf(change: number): DeltaDirection {
  if (change === 0) return "flat";
  if (change > 0) return "up";
  return change < 0 ? "down" : "unknown";
}

export function deltaArrow(direction: DeltaDirection): string {
  if (direction === "up") return "▲";
  if (direction === "down") return "▼";
  return direction === "flat" ? "=" : "";
}

/**
 * The order of the checks matters: "unknown" and "flat" must go before the percentage is used.
 */
export function describeDelta({ direction, percent, previous }: MoneyDelta, label = "دوره قبل"): string {
  if (direction === "unknown") return "—";
  if (direction === "flat") return `برابر با ${label}`;
  if (percent === null) return `${label} صفر بود`;
  const size = Math.abs(percent);
  // An increase of 1000 % or more is hard to grasp, so describe the amount as a multiple of the previous one.
  if (size >= 1000 && direction === "up" && previous > 0) {
    // From 200 to 2600 is an increase of 1200 %, so 1200 / 100 + 1 gives 13 times the previous
    // amount.
    return `${toPersianNumber(Math.round(size / 100 + 1))} برابر ${label}`;
  }
  const amount = size < 1 ? "کمتر از ۱٪" : `${toPersianNumber(Math.round(size))}٪`;
  return `${amount} ${direction === "up" ? "بیشتر" : "کمتر"} از ${label}`;
}
