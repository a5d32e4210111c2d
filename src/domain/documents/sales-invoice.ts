import { z } from "zod";
import {
  salesChannelSchema,
  salesInvoiceKindSchema,
  settlementTermsSchema,
  stockDispositionSchema,
  taxPricingSchema,
} from "./enums";
import { checkSalesInvoice } from "./sales-invoice-checks";
import {
  engineVersionSchema,
  lineDiscountSchema,
  salesInvoicePricingSchema,
  salesInvoiceTotalsSchema,
} from "./sales-pricing";
import {
  amountValue,
  businessDate,
  currencyCodeValue,
  deviceNumberValue,
  exchangeRateValue,
  instant,
  intId,
  nonNegativeQuantity,
  opaqueRef,
  orNull,
  percentValue,
  positiveQuantity,
  text,
  uuidRef,
  uuidV7Id,
  whenValid,
} from "./wire";

/** Kept as text, because a base discount may have up to 12 decimals, other percents (`percentValue`) only 3. */
const baseDiscountText = z
  .string()
  .regex(/^(0|[1-9]\d{0,2})(\.\d{0,11}[1-9])?$/, "درصد تخفیف پایه باید متن اعشاری بدون صفر انتهایی باشد.");

export const salesInvoiceLineSchema = z.object({
  id: uuidV7Id,
  lineNo: z.int().min(1),
  /** Null if the line is not for a product. */
  variantId: orNull(intId),
  revenueAccountId: orNull(opaqueRef),
  description: text(500),
  goodsNationalId: orNull(text(64)),
  taxCategoryId: orNull(intId),
  appliedPriceId: orNull(intId),
  quantity: positiveQuantity,
  /** The currency in which the product is priced, if it is not the invoice's currency. */
  priceCurrency: orNull(currencyCodeValue),
  priceListUnitPrice: orNull(amountValue),
  listUnitPrice: amountValue,
  baseDiscountPercent: orNull(baseDiscountText),
  unitPrice: amountValue,
  taxRate: percentValue,
  discounts: z.array(lineDiscountSchema).max(20).default([]),
  listGrossAmount: amountValue,
  baseDiscountAmount: amountValue,
  grossAmount: amountValue,
  lineDiscount: amountValue,
  invoiceDiscountShare: amountValue,
  grossEx: amountValue,
  discountEx: amountValue,
  netAmount: amountValue,
  taxAmount: amountValue,
  totalAmount: amountValue,
  /** The line's share of each row in `totals.adjustments`, in the same order. */
  adjustmentShares: z.array(amountValue).max(60).default([]),
  originLineId: orNull(uuidRef),
  /** Only for returns from an invoice: how much of the original line was already returned before this line. */
  returnedQuantityBefore: orNull(nonNegativeQuantity),
  stockDisposition: orNull(stockDispositionSchema),
  returnDiscountPercent: orNull(percentValue),
});

export const salesInvoiceShapeSchema = z.object({
  documentType: z.literal("SALES_INVOICE"),
  id: uuidV7Id,
  kind: salesInvoiceKindSchema,
  branchId: intId,
  channel: salesChannelSchema,
  deviceNumber: orNull(deviceNumberValue),
  partyId: opaqueRef,
  salesOrderId: orNull(uuidRef),
  originInvoiceId: orNull(uuidRef),
  /** Shared by the return, the sale and the payment when a customer exchanges products. */
  exchangeGroupId: orNull(uuidV7Id),
  issueDate: businessDate,
  occurredAt: orNull(instant),
  tillId: orNull(intId),
  shiftId: orNull(uuidRef),
  cashierId: orNull(intId),
  settlementTerms: settlementTermsSchema.default("CASH"),
  dueDate: orNull(businessDate),
  currency: currencyCodeValue,
  exchangeRate: orNull(exchangeRateValue),
  /** The exchange rates used to convert prices in other currencies to the invoice's currency. */
  priceRates: z.array(exchangeRateValue).max(20).default([]),
  taxPricing: taxPricingSchema,
  pricingEngineVersion: engineVersionSchema,
  pricing: salesInvoicePricingSchema,
  lines: z.array(salesInvoiceLineSchema).min(1).max(1000),
  totals: salesInvoiceTotalsSchema,
});

/**
 * The invoice of a sale or a return. It has both the input and the results of the pricing engine, so that its receiver
 * can recalculate the amounts. A return from an invoice has no such input, because its amounts are shares of that
 * invoice's amounts. Unknown fields, which a newer service may add, are dropped.
 */
export const salesInvoiceSchema = salesInvoiceShapeSchema.superRefine(checkSalesInvoice, whenValid);

export type SalesInvoice = z.output<typeof salesInvoiceShapeSchema>;
export type SalesInvoiceLine = z.output<typeof salesInvoiceLineSchema>;
export type SalesInvoiceWire = z.input<typeof salesInvoiceShapeSchema>;
export type SalesInvoiceLineWire = z.input<typeof salesInvoiceLineSchema>;
