/*
 * Decides whether a net VAT amount is owed, a credit or zero, and holds the texts for each case.
 */
import { type FinanceMoneyValue, parseMoney } from "@/domain/accounting/money-values";
import type { VatPosition } from "@/domain/accounting/report-records";

/**
 * Its keys also serve as the list of valid positions for `isVatPosition`, so adding or removing a
 * label changes what is accepted from the service.
 */
export const VAT_POSITION_LABELS: Readonly<Record<VatPosition, string>> = {
  payable: "قابل پرداخت",
  credit: "اعتبار مالیاتی (قابل استرداد)",
  zero: "بدون مانده",
};

const EXPLANATIONS: Readonly<Record<VatPosition, string>> = {
  payable:
    "مالیاتی که روی فروش گرفته‌اید از مالیات خریدها بیشتر است؛ این مابه‌التفاوت را باید به سازمان امور مالیاتی بپردازید.",
  credit:
    "مالیات خریدها از مالیات فروش بیشتر است؛ این مازاد به‌عنوان اعتبار در دوره‌های بعد کم می‌شود یا قابل استرداد است.",
  zero: "در این دوره مالیات فروش و خرید با هم برابر است یا مالیاتی ثبت نشده است.",
};

/**
 * `Object.hasOwn` looks at own keys only; with `in`, an inherited name such as "toString" would
 * pass as a position.
 */
const isVatPosition = (value: unknown): value is VatPosition =>
  typeof value === "string" && Object.hasOwn(VAT_POSITION_LABELS, value);

/** Returns the service's `position` if it is valid, or else derives it from the sign of the net tax. */
export function vatPosition(position: string | null | undefined, net: FinanceMoneyValue): VatPosition {
  if (isVatPosition(position)) return position;
  const amount = parseMoney(net);
  if (amount > 0) return "payable";
  return amount < 0 ? "credit" : "zero";
}

/**
 * Takes any value and returns undefined if it is not a known position, so the caller needs a
 * fallback.
 */
export function vatExplanation(position: unknown): string | undefined {
  return isVatPosition(position) ? EXPLANATIONS[position] : undefined;
}
