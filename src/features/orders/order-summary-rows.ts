import { PLUS } from "@/domain/text/fa-number";
/** The role of a row, which determines its colour. */
export type SummaryTone = "default" | "discount" | "moneyOut" | "warning" | "success";
export type SummaryRow = { key: string; label: string; value: string; tone: SummaryTone };

export type SummaryAdjustment = {
  name: string;
  amount: number;
  /** "DEDUCTION"; any other value means an addition. */
  direction: string;
  key?: string;
  id?: string | number;
};

/** Amounts are in major units of the currency that `formatPrice` uses. */
export type OrderSummary = {
  formatPrice: (amount?: number) => string;
  subtotal?: number;
  manualDiscountAmount: number;
  shippingCost: number;
  /** Whether `previewDiscountTotal` contains all discounts. If not, only the manual discount is shown. */
  hasPricingPreview: boolean;
  previewDiscountTotal: number;
  taxLabel: string;
  taxAmount: number;
  /** True if the prices include the tax: the other rows then add up to the total, and the tax gets no row. */
  isTaxInPrices: boolean;
  adjustments?: readonly SummaryAdjustment[];
  hasPayments: boolean;
  totalPaid: number;
  /** Negative when more than the total was paid. */
  remaining: number;
  isOverpaid: boolean;
  isSettled: boolean;
  /** A cancelled order owes nothing, but was not settled either, so neither a debt nor "settled" is shown. */
  isCancelled?: boolean;
  /** The rest is paid in installments: only the installment contract shows how much is left, so no debt is shown. */
  hasContract?: boolean;
};

export function orderSummaryRows(summary: OrderSummary): SummaryRow[] {
  const { formatPrice, subtotal, shippingCost, taxLabel, adjustments = [] } = summary;
  const taxAmount = summary.isTaxInPrices ? 0 : summary.taxAmount;
  const row = (label: string, value: string, tone: SummaryTone = "default", key = label) => ({
    key,
    label,
    value,
    tone,
  });
  return [
    row("جمع اقلام", formatPrice(subtotal)),
    ...discountsOf(summary).map(([label, amount]) => row(label, formatPrice(-amount), "discount")),
    ...(shippingCost > 0 ? [row("هزینه ارسال", formatPrice(shippingCost))] : []),
    ...(taxAmount > 0 ? [row(taxLabel, formatPrice(taxAmount), "default", "tax")] : []),
    ...adjustments
      .filter(({ amount }) => amount > 0)
      .map(({ name, amount, direction, key, id }, index) => {
        const ownKey = `adjustment-${key ?? id ?? `${name}-${index}`}`;
        return direction === "DEDUCTION"
          ? row(name, formatPrice(-amount), "discount", ownKey)
          : row(name, PLUS + formatPrice(amount), "default", ownKey);
      }),
    ...(summary.hasPayments
      ? [
          row("جمع پرداخت‌های ثبت‌شده", formatPrice(summary.totalPaid)),
          ...balanceOf(summary).map((balance) => ({ ...balance, key: "balance" })),
        ]
      : []),
  ];
}

function discountsOf(summary: OrderSummary): [label: string, amount: number][] {
  const { hasPricingPreview, previewDiscountTotal, manualDiscountAmount: manual } = summary;
  const all = hasPricingPreview ? previewDiscountTotal : manual;
  if (!(all > 0)) return [];
  const others = all - manual;
  if (manual > 0 && others > 0) {
    return [
      ["تخفیف دستی", manual],
      ["سایر تخفیف‌ها", others],
      ["تخفیف کل", all],
    ];
  }
  return [[manual > 0 ? "تخفیف دستی" : "تخفیف کل", all]];
}

function balanceOf(summary: OrderSummary): Omit<SummaryRow, "key">[] {
  const { formatPrice, remaining, isOverpaid, isSettled, isCancelled, hasContract } = summary;
  if (isOverpaid)
    return [{ label: "اضافه پرداخت", value: formatPrice(Math.abs(remaining)), tone: "warning" }];
  if (isCancelled) return [];
  if (isSettled) return [{ label: "تسویه شد", value: formatPrice(0), tone: "success" }];
  if (hasContract) return [];
  return [{ label: "مانده پس از پرداخت", value: formatPrice(remaining), tone: "moneyOut" }];
}
