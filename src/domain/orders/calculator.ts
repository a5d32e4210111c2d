/*
 * Computes discounts, taxes, totals and the payment state of an order from loosely typed input.
 * Amounts first pass through `readAmount` or `readOptionalAmount`, so the formulas work with
 * finite numbers that are not negative. A priced preview goes through `resolveOrderPreviewTotals`,
 * which prefers the service's figures and computes what is missing; the resulting total can then
 * be compared with the payments in `calculatePaymentSettlement`. The functions share no mutable
 * state and can be called in any order.
 */
import { difference, sumOf } from "../money/reckon";
import type { OrderDiscountPreview } from "./discount-preview";
import { toFiniteNumber } from "./finite-number";

// Calculates order totals in major units of one currency. Only paid and remaining amounts are free of floating-point
// errors.

export const orderSourceChannels = ["STOREFRONT", "POS", "PANEL", "ADMIN", "MOBILE", "BOT"] as const;
export const manualDiscountTypes = ["POS_CUSTOM_FIXED", "POS_CUSTOM_PERCENTAGE"] as const;
/**
 * The largest gap, in either direction, at which an order still counts as settled.
 */
export const DEFAULT_PAYMENT_TOLERANCE = 0.01;

export type OrderSourceChannel = (typeof orderSourceChannels)[number];
export type ManualDiscountType = (typeof manualDiscountTypes)[number];

export interface OrderDiscount {
  type: "percent" | "fixed";
  value: number;
}

/**
 * The amounts are for the whole line, not per unit. `orderDiscountShare` is this line's part of a
 * discount on the whole order, as `calculateProportionalShare` can work out.
 */
export interface LineTotalsInput {
  lineBase: unknown;
  itemDiscount?: unknown;
  orderDiscountShare?: unknown;
  taxRate?: unknown;
  taxInclusive?: boolean;
}

export interface LineTax {
  taxAmount: number;
  grossAmount: number;
  /**
   * Left out when the service gives no readable rate, so that an unknown rate is not taken for 0%.
   */
  taxRatePercent?: number;
}

/**
 * `discountTotal` normally includes the shipping discount, but `amountAfterDiscount` covers the
 * goods alone. The shipping discount shows up in `effectiveShippingCost` instead.
 */
export interface OrderPreviewTotals {
  subtotal: number;
  itemDiscountTotal: number;
  orderDiscountTotal: number;
  shippingDiscountTotal: number;
  discountTotal: number;
  amountAfterDiscount: number;
  taxAmount: number;
  shippingCost: number;
  effectiveShippingCost: number;
  total: number;
  taxCalculationMethod?: "EXCLUSIVE" | "INCLUSIVE";
  taxRatePercent?: number;
  hasMixedTaxRates?: boolean;
}

/**
 * A payment without a status counts as succeeded, and one without a direction as incoming.
 */
export interface SettlementPayment {
  status?: string | null;
  amount?: number | string | null;
  direction?: string | null;
}

/**
 * Exactly one of the three flags is true. `remainingAmount` is 0 when settled and negative when
 * overpaid.
 */
export interface PaymentSettlement {
  paidAmount: number;
  remainingAmount: number;
  isSettled: boolean;
  isUnderpaid: boolean;
  isOverpaid: boolean;
}

/**
 * `Math.max` passes NaN through, so a value that may be unreadable must go through
 * `toFiniteNumber` first.
 */
export function clampNonNegative(value: number): number {
  return Math.max(value, 0);
}

/**
 * Raising negative values to 0 keeps a negative discount from increasing a price and a negative
 * rate from lowering it.
 */
const readAmount = (value: unknown) => clampNonNegative(toFiniteNumber(value));

/**
 * Like `readAmount`, but returns undefined for a missing or unreadable value, so that callers can use a fallback. Null
 * and empty text still count as 0.
 */
function readOptionalAmount(value: unknown): number | undefined {
  // NaN works as the marker because `toFiniteNumber` never reads it from a value, whereas 0 could
  // be a real amount.
  const number = toFiniteNumber(value, Number.NaN);
  return Number.isNaN(number) ? undefined : clampNonNegative(number);
}

/**
 * Accepts both the short type names and the POS names. Any type that is not a percentage is
 * treated as a fixed amount, and a discount of 0 becomes undefined, so callers need not check for
 * it.
 */
export function normalizeOrderDiscount(
  discount: { type?: string | null; value?: unknown } | null | undefined,
): OrderDiscount | undefined {
  const value = readAmount(discount?.value);
  if (!discount || value === 0) return undefined;
  const isPercent = discount.type === "percent" || discount.type === "POS_CUSTOM_PERCENTAGE";
  return isPercent ? { type: "percent", value: Math.min(value, 100) } : { type: "fixed", value };
}

export function calculateTaxAmount(amount: unknown, ratePercent: unknown, inclusive = false): number {
  const base = readAmount(amount);
  const rate = readAmount(ratePercent);
  if (rate === 0) return 0;
  // Included tax is taken out of the amount: 1090 at 9% gives 1090 - 1000 = 90. Otherwise it is
  // reckoned on top: 1000 at 9% also gives 90. The result is not rounded.
  return inclusive ? base - base / (1 + rate / 100) : (base * rate) / 100;
}

/**
 * Spreads an amount over parts of a whole: a line of 250 in a subtotal of 1000 bears 25 of a
 * discount of 100. A whole of 0 gives 0, which avoids a division by zero. The share is neither
 * rounded nor capped.
 */
export function calculateProportionalShare(part: unknown, whole: unknown, amount: unknown): number {
  const divisor = readAmount(whole);
  return divisor === 0 ? 0 : (readAmount(part) / divisor) * readAmount(amount);
}

/**
 * Discounts come off before tax: 1000 - 100 - 100 = 800, and 10% adds 80 for a line total of 880.
 * With tax included, the line total stays 800 and the tax is the part already inside it.
 */
export function calculateLineTotals(line: LineTotalsInput) {
  const amountAfterDiscount = clampNonNegative(
    readAmount(line.lineBase) - readAmount(line.itemDiscount) - readAmount(line.orderDiscountShare),
  );
  const taxAmount = calculateTaxAmount(amountAfterDiscount, line.taxRate, line.taxInclusive);
  const lineTotal = line.taxInclusive ? amountAfterDiscount : amountAfterDiscount + taxAmount;
  return { amountAfterDiscount, taxAmount, lineTotal };
}

/**
 * A discount is dropped only if `disabled` is exactly true, so a missing flag leaves it active.
 */
const activeDiscounts = (preview: OrderDiscountPreview | null | undefined) =>
  (preview?.discounts ?? []).filter(({ disabled }) => disabled !== true);

export function getManualDiscountAmountFromPreview(preview: OrderDiscountPreview | null | undefined): number {
  return activeDiscounts(preview)
    .filter(({ type }) => manualDiscountTypes.some((manual) => manual === type))
    .reduce((sum, { amount }) => sum + readAmount(amount), 0);
}

/** Returns the position of a cart line, or -1 if it is missing or unreadable. */
const readIndex = (value: unknown) => Math.trunc(toFiniteNumber(value, -1));

/**
 * Adds up the active discounts by position in the cart. Lines without a discount have no entry, so
 * a lookup must treat undefined as 0.
 */
export function getLineDiscountTotalsFromPreview(
  preview: OrderDiscountPreview | null | undefined,
): Map<number, number> {
  const totals = new Map<number, number>();
  for (const line of activeDiscounts(preview).flatMap(({ lineDiscounts }) => lineDiscounts ?? [])) {
    const index = readIndex(line.index);
    const amount = readAmount(line.amount);
    // One line can appear in several discounts: 10 and then 5 at index 0 give 15. An entry with an
    // unreadable index is skipped, not booked on the first line.
    if (index >= 0 && amount > 0) totals.set(index, (totals.get(index) ?? 0) + amount);
  }
  return totals;
}

export function getLineTaxTotalsFromPreview(
  preview: OrderDiscountPreview | null | undefined,
): Map<number, LineTax> {
  const totals = new Map<number, LineTax>();
  for (const line of preview?.taxLines ?? []) {
    const index = readIndex(line.index);
    if (index < 0) continue;
    const taxRatePercent = readOptionalAmount(line.taxRatePercent);
    // Unlike the discounts, tax lines are not added up: a later one with the same index replaces
    // the earlier one.
    totals.set(index, {
      taxAmount: readAmount(line.taxAmount),
      grossAmount: readAmount(line.grossAmount),
      ...(taxRatePercent !== undefined && { taxRatePercent }),
    });
  }
  return totals;
}

export function resolveOrderPreviewTotals(input: {
  preview: OrderDiscountPreview;
  shippingCost?: unknown;
  taxRate?: unknown;
  taxInclusive?: boolean;
}): OrderPreviewTotals {
  const { preview } = input;
  const subtotal = readAmount(preview.subtotal);
  const itemDiscountTotal = readAmount(preview.itemDiscountTotal);
  const orderDiscountTotal = readAmount(preview.orderDiscountTotal);
  const shippingDiscountTotal = readAmount(preview.shippingDiscountTotal);
  const shippingCost = readAmount(input.shippingCost);
  // The shipping discount can't reach the goods: 50 of shipping less 80 gives 0, and the other 30
  // lowers nothing.
  const effectiveShippingCost = clampNonNegative(shippingCost - shippingDiscountTotal);
  const amountAfterDiscount = clampNonNegative(subtotal - itemDiscountTotal - orderDiscountTotal);

  const method = preview.taxCalculationMethod;
  const taxCalculationMethod = method === "EXCLUSIVE" || method === "INCLUSIVE" ? method : undefined;
  // The method named in the preview outranks the caller's setting, which counts only if the
  // preview names no known method.
  const inclusive = taxCalculationMethod ? taxCalculationMethod === "INCLUSIVE" : input.taxInclusive;
  // A stated tax of 0 is kept. The tax is calculated from `taxRate` only if the service's amount
  // is missing or unreadable.
  const taxAmount =
    readOptionalAmount(preview.taxAmount) ??
    calculateTaxAmount(amountAfterDiscount, input.taxRate, inclusive);
  const taxRatePercent = readOptionalAmount(preview.taxRatePercent);
  // Included tax is already part of the goods: 1000 + 50 = 1050. Otherwise it is added: 1000 + 90
  // + 50 = 1140.
  const computedTotal = amountAfterDiscount + (inclusive ? 0 : taxAmount) + effectiveShippingCost;

  return {
    subtotal,
    itemDiscountTotal,
    orderDiscountTotal,
    shippingDiscountTotal,
    discountTotal:
      readOptionalAmount(preview.discountTotal) ??
      itemDiscountTotal + orderDiscountTotal + shippingDiscountTotal,
    amountAfterDiscount,
    taxAmount,
    shippingCost,
    effectiveShippingCost,
    // A grand total of null means that the service did not send one. Read as 0, it would make the sale free.
    total: readOptionalAmount(preview.grandTotal ?? undefined) ?? computedTotal,
    ...(taxCalculationMethod && { taxCalculationMethod }),
    ...(taxRatePercent !== undefined && { taxRatePercent }),
    ...(typeof preview.hasMixedTaxRates === "boolean" && { hasMixedTaxRates: preview.hasMixedTaxRates }),
  };
}

/**
 * Returns outgoing money as a negative amount, so that a plain sum nets refunds against payments.
 * A payment with any status other than SUCCEEDED counts as 0.
 */
export function getPaymentSettledAmount({ status, amount, direction }: SettlementPayment): number {
  if (status && status !== "SUCCEEDED") return 0;
  return direction === "OUT" ? -readAmount(amount) : readAmount(amount);
}

export function sumPaymentAmounts(payments: readonly SettlementPayment[]): number {
  return sumOf(payments.map(getPaymentSettledAmount)) ?? 0;
}

/**
 * Compares the total with the net amount paid. Paying 99.995 of 100 leaves 0.005, which is within
 * 0.01, so the order is settled and the remainder is reported as 0, not as a stray fraction.
 */
export function calculatePaymentSettlement(
  total: unknown,
  payments: readonly SettlementPayment[],
  tolerance: unknown = DEFAULT_PAYMENT_TOLERANCE,
): PaymentSettlement {
  // An omitted or unreadable tolerance becomes the default. Null reads as 0 and a negative one is
  // raised to 0, so both demand an exact match.
  const allowed = clampNonNegative(toFiniteNumber(tolerance, DEFAULT_PAYMENT_TOLERANCE));
  const paidAmount = sumPaymentAmounts(payments);
  const rest = difference(readAmount(total), paidAmount) ?? 0;
  const isSettled = Math.abs(rest) <= allowed;
  return {
    paidAmount,
    remainingAmount: isSettled ? 0 : rest,
    isSettled,
    isUnderpaid: !isSettled && rest > 0,
    isOverpaid: !isSettled && rest < 0,
  };
}

/**
 * Offers the same functions and constants as one object. They don't use `this`, so they can be
 * taken out of it and called alone.
 */
export const OrderCalculator = {
  sourceChannels: orderSourceChannels,
  manualDiscountTypes,
  defaultPaymentTolerance: DEFAULT_PAYMENT_TOLERANCE,
  toFiniteNumber,
  clampNonNegative,
  normalizeOrderDiscount,
  calculateTaxAmount,
  calculateProportionalShare,
  calculateLineTotals,
  resolveOrderPreviewTotals,
  getManualDiscountAmountFromPreview,
  getLineDiscountTotalsFromPreview,
  getLineTaxTotalsFromPreview,
  getPaymentSettledAmount,
  sumPaymentAmounts,
  calculatePaymentSettlement,
} as const;
