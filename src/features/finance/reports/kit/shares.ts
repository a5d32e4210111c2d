import { type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { MINUS } from "@/domain/text/fa-number";

export interface ScaledBar<Item> {
  item: Item;
  amount: number;
  /** Size relative to the largest amount, from 0 to 1. */
  fraction: number;
  /** Size relative to the sum of all sizes, from 0 to 1. */
  share: number;
}

/** Returns 0 for NaN, so that an amount that cannot be read has no bar. */
const sizeOf = (amount: number) => Math.abs(amount) || 0;

/** Returns the bars with the largest first. Signs are ignored: -300 is larger than 100. */
export function scaleBars<Item>(
  items: readonly Item[],
  amountOf: (item: Item) => FinanceMoneyValue,
  { keepZero = false } = {},
): ScaledBar<Item>[] {
  const bars = items
    .map((item) => ({ item, amount: parseMoney(amountOf(item)) }))
    .filter(({ amount }) => keepZero || amount !== 0)
    .sort((a, b) => sizeOf(b.amount) - sizeOf(a.amount));
  const largest = sizeOf(bars[0]?.amount ?? 0);
  const sum = bars.reduce((total, { amount }) => total + sizeOf(amount), 0);
  return bars.map(({ item, amount }) => ({
    item,
    amount,
    fraction: largest && sizeOf(amount) / largest,
    share: sum && sizeOf(amount) / sum,
  }));
}

/** Formats a fraction as a percentage: 1 is "۱۰۰٪". */
export function formatShare(fraction: number): string {
  if (!Number.isFinite(fraction) || fraction <= 0) return "۰٪";
  const percent = fraction * 100;
  return percent < 1 ? "کمتر از ۱٪" : `${toPersianNumber(Math.round(percent))}٪`;
}

export function formatPercent(percent: number | null | undefined): string {
  if (typeof percent !== "number" || !Number.isFinite(percent)) return "—";
  const rounded = Math.abs(percent) < 10 ? Math.round(percent * 10) / 10 : Math.round(percent);
  const digits = toPersianNumber(String(Math.abs(rounded)).replace(".", "٫"));
  return `${rounded < 0 ? MINUS : ""}${digits}٪`;
}
