/*
 * Brings the totals of an order together for display. `buildOrderPricingSummary` cleans the
 * shipping cost and tax rate once, calculates totals in the app, and lets the totals of a service
 * preview replace them when there is one. Discounts are then split into manual, code and shipping
 * parts. `calculateProductPriceDiscountTotals` works separately and needs only the lines.
 */
import { calculateOrderTotals, type OrderTotals, type OrderTotalsInput } from "../money/business-currency";
import {
  clampNonNegative,
  getManualDiscountAmountFromPreview,
  normalizeOrderDiscount,
  type OrderPreviewTotals,
  resolveOrderPreviewTotals,
} from "./calculator";
import { type ManualDiscountInput, normalizeManualDiscountInput } from "./create-payload";
import type { OrderDiscountPreview } from "./discount-preview";
import { toFiniteNumber } from "./finite-number";

/**
 * `orderDiscount` is left out because it is derived from `manualDiscount`, so callers can't pass
 * two competing values.
 */
export type OrderPricingInput = Omit<OrderTotalsInput, "orderDiscount"> & {
  manualDiscount?: ManualDiscountInput | null;
  preview?: OrderDiscountPreview | null;
};

type EffectiveTotals = Pick<
  OrderPreviewTotals,
  | "subtotal"
  | "itemDiscountTotal"
  | "orderDiscountTotal"
  | "discountTotal"
  | "taxAmount"
  | "shippingCost"
  | "total"
>;

export interface OrderPricingSummary
  extends Pick<OrderPreviewTotals, "taxRatePercent" | "taxCalculationMethod" | "hasMixedTaxRates"> {
  /**
   * Calculated even when there is a preview, because `unconvertibleLines` is taken from here in
   * both cases.
   */
  baseTotals: OrderTotals;
  /** The service's totals if it has priced the cart, otherwise the totals calculated in the app. */
  effectiveTotals: EffectiveTotals;
  hasPricingPreview: boolean;
  previewTotals: OrderPreviewTotals | null;
  manualDiscountAmount: number;
  /**
   * Zero without a preview, since the app's own calculation only knows the manual discount.
   */
  codeDiscountAmount: number;
  shippingDiscountAmount: number;
  unconvertibleLines: number;
}

export function buildOrderPricingSummary(input: OrderPricingInput): OrderPricingSummary {
  const { manualDiscount, preview, ...order } = input;
  const shippingCost = clampNonNegative(toFiniteNumber(input.shippingCost));
  const taxRate = clampNonNegative(toFiniteNumber(input.taxRate));
  const taxInclusive = Boolean(input.taxInclusive);
  // The cleaned values come after the spread so that they override the raw ones in `order`.
  const baseTotals = calculateOrderTotals({
    ...order,
    orderDiscount: normalizeOrderDiscount(normalizeManualDiscountInput(manualDiscount)),
    shippingCost,
    taxRate,
    taxInclusive,
  });
  const previewTotals = preview
    ? resolveOrderPreviewTotals({ preview, shippingCost, taxRate, taxInclusive })
    : null;

  const totals = previewTotals ?? baseTotals;
  // Without a preview, the whole order discount is the manual one. With a preview, the manual
  // share is read from it, and the code discount is what remains: a `discountTotal` of 30,000 with
  // 10,000 manual leaves 20,000. That remainder is clamped, so it can't go below zero.
  const manualDiscountAmount = preview
    ? getManualDiscountAmountFromPreview(preview)
    : baseTotals.orderDiscountTotal;
  // The tax details come only from the preview and stay undefined without one, so readers must
  // handle their absence.
  return {
    baseTotals,
    effectiveTotals: {
      subtotal: totals.subtotal,
      itemDiscountTotal: totals.itemDiscountTotal,
      orderDiscountTotal: totals.orderDiscountTotal,
      discountTotal: totals.discountTotal,
      taxAmount: totals.taxAmount,
      shippingCost: totals.shippingCost,
      total: totals.total,
    },
    hasPricingPreview: previewTotals !== null,
    previewTotals,
    manualDiscountAmount,
    codeDiscountAmount: previewTotals
      ? clampNonNegative(previewTotals.discountTotal - manualDiscountAmount)
      : 0,
    shippingDiscountAmount: previewTotals?.shippingDiscountTotal ?? 0,
    unconvertibleLines: baseTotals.unconvertibleLines,
    taxRatePercent: previewTotals?.taxRatePercent,
    taxCalculationMethod: previewTotals?.taxCalculationMethod,
    hasMixedTaxRates: previewTotals?.hasMixedTaxRates,
  };
}

/** Returns the totals of a list of lines before and after the products' own discounts. */
export function calculateProductPriceDiscountTotals(
  lines: readonly { quantity?: unknown; unitPrice?: unknown; discountPercent?: unknown }[],
): { subtotal: number; discountTotal: number; total: number } {
  let subtotal = 0;
  let discountTotal = 0;
  for (const line of lines) {
    // A negative quantity or price counts as zero, so such a line adds nothing to either sum.
    const base =
      clampNonNegative(toFiniteNumber(line.quantity)) * clampNonNegative(toFiniteNumber(line.unitPrice));
    // The cap keeps a discount from exceeding its line: 150 is treated as 100, which makes the
    // line free.
    const percent = Math.min(clampNonNegative(toFiniteNumber(line.discountPercent)), 100);
    subtotal += base;
    // Two units at 1,000 with 15 percent off add 2,000 to the subtotal and 300 to the discount,
    // for a total of 1,700. Nothing is rounded here, so fractions can remain.
    discountTotal += (base * percent) / 100;
  }
  // An empty list gives three zeros.
  return { subtotal, discountTotal, total: clampNonNegative(subtotal - discountTotal) };
}
