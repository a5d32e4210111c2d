/*
 * Adds up a sale for display and payment. The goods total comes from the pricing summary, the
 * invoice adjustments are calculated on it without tax, and the payments are then settled against
 * the sum of both. Nothing is stored, so the totals must be calculated again whenever the sale or
 * its preview changes.
 */
import { calculatePaymentSettlement, clampNonNegative } from "@/domain/orders/calculator";
import type { DiscountPreview } from "@/domain/orders/discount-preview";
import { computeInvoiceAdjustments } from "@/domain/orders/invoice-adjustments";
import { buildOrderPricingSummary, type OrderPricingSummary } from "@/domain/orders/pricing-summary";
import { faNumber } from "@/domain/text/fa-number";
import type { Sale, SaleAdjustmentRow } from "./sale";

/** An adjustment row with its calculated amount, because `value` may be a percentage. */
export type PricedAdjustmentRow = SaleAdjustmentRow & { amount: number };

type TotalledFields = Pick<
  Sale,
  "items" | "manualDiscountType" | "manualDiscountValue" | "payments" | "adjustments" | "exchange"
>;

/** Returns all totals of the sale, based on the service's price preview if there is one, else estimated by the app. */
export function totalsOfSale(
  sale: TotalledFields,
  pricing: { businessCurrencyCode: string; shippingCost: number; preview: DiscountPreview | null },
) {
  // The tax rate passed is 0, so the app's own estimate adds no tax.
  const summary = buildOrderPricingSummary({
    ...pricing,
    items: sale.items.map(({ quantity, unitPrice, currencyCode }) => ({ quantity, unitPrice, currencyCode })),
    manualDiscount: { type: sale.manualDiscountType, value: sale.manualDiscountValue },
    taxRate: 0,
    taxInclusive: false,
  });
  const { subtotal, shippingCost, taxAmount, discountTotal, total: goodsTotal } = summary.effectiveTotals;
  // With a goods total of 1,090 that includes 90 tax, percentages apply to 1,000. The tax stays in
  // `total`, which starts from `goodsTotal`.
  const adjustmentBase = clampNonNegative(goodsTotal - taxAmount);
  // An exchange ignores the adjustments, even if the sale still holds some.
  const adjustmentRows = sale.exchange ? [] : sale.adjustments;
  // `rows` is joined to `adjustmentRows` by index below, so both must keep the same order.
  const { rows, net } = computeInvoiceAdjustments(adjustmentBase, adjustmentRows);
  const total = goodsTotal + net;
  return {
    summary,
    subtotal,
    shippingCost,
    taxAmount,
    discountTotal,
    manualDiscountAmount: summary.manualDiscountAmount,
    hasPricingPreview: summary.hasPricingPreview,
    previewDiscountTotal: summary.previewTotals?.discountTotal ?? 0,
    adjustmentBase,
    adjustments: adjustmentRows.map((row, index): PricedAdjustmentRow => ({ ...row, ...rows[index] })),
    adjustmentNet: net,
    total,
    settlement: calculatePaymentSettlement(
      total,
      sale.payments.map(({ amount }) => ({ amount })),
    ),
    itemCount: sale.items.reduce((count, { quantity }) => count + quantity, 0),
    /** Counts half a kilo or three pieces of a product as one, while `itemCount` adds up the quantities. */
    lineCount: sale.items.length,
    taxLabel: taxLabelOf(summary),
    isTaxInPrices: taxAmount > 0 && summary.taxCalculationMethod === "INCLUSIVE",
  };
}

type TaxFields = Pick<
  OrderPricingSummary,
  "hasPricingPreview" | "hasMixedTaxRates" | "taxRatePercent" | "taxCalculationMethod"
>;

/**
 * Mixed rates are checked before the rate, as no single percentage would be true. A rate of 0 is
 * shown; only an undefined one is left out.
 */
export function taxLabelOf(tax: TaxFields): string {
  if (!tax.hasPricingPreview) return "مالیات";
  if (tax.hasMixedTaxRates) return "مالیات (ترکیبی)";
  const name = tax.taxCalculationMethod === "INCLUSIVE" ? "مالیات شامل قیمت" : "مالیات";
  const rate = tax.taxRatePercent;
  return rate === undefined ? name : `${name} (${faNumber(rate)}٪)`;
}
