/** The service's reply with the totals of a sale. Any field may be missing, and numbers may be sent as strings. */
export interface OrderDiscountPreview {
  subtotal?: unknown;
  itemDiscountTotal?: unknown;
  orderDiscountTotal?: unknown;
  shippingDiscountTotal?: unknown;
  discountTotal?: unknown;
  taxAmount?: unknown;
  taxRatePercent?: unknown;
  taxCalculationMethod?: unknown;
  hasMixedTaxRates?: unknown;
  grandTotal?: unknown;
  discounts?: readonly PreviewDiscount[] | null;
  taxLines?: readonly PreviewTaxLine[] | null;
}

export interface PreviewDiscount {
  type?: unknown;
  amount?: unknown;
  disabled?: unknown;
  lineDiscounts?: readonly { index?: unknown; amount?: unknown }[] | null;
}

export interface PreviewTaxLine {
  index?: unknown;
  taxAmount?: unknown;
  grossAmount?: unknown;
  taxRatePercent?: unknown;
}

/** The service's price of one cart line; `index` is the line's place in the request. */
export interface PreviewLine {
  index: number;
  variantId: number;
  quantity: number;
  unitPrice: number;
  subtotal: number;
  appliedPriceId: number | null;
  customerGroupId: number | null;
}

/** A priced cart with its totals converted to numbers. A total that could not be read is NaN. */
export interface DiscountPreview extends OrderDiscountPreview {
  subtotal: number;
  itemDiscountTotal: number;
  orderDiscountTotal: number;
  shippingDiscountTotal: number;
  discountTotal: number;
  taxAmount: number;
  total: number;
  grandTotal?: number | null;
  lines?: readonly PreviewLine[];
}
