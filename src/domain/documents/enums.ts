import { z } from "zod";

// The allowed codes in the documents that the server exchanges with tills and with this app.

export const SALES_CHANNELS = ["POS", "PANEL", "MOBILE", "STOREFRONT", "BOT", "PHONE", "IMPORT"] as const;
export const salesChannelSchema = z.enum(SALES_CHANNELS);

export const SETTLEMENT_TERMS = ["CASH", "CREDIT", "INSTALLMENT"] as const;
export const settlementTermsSchema = z.enum(SETTLEMENT_TERMS);

export const SALES_ORDER_KINDS = ["ORDER", "QUOTE"] as const;
export const salesOrderKindSchema = z.enum(SALES_ORDER_KINDS);

export const SALES_ORDER_STATUSES = [
  "DRAFT",
  "SENT",
  "PLACED",
  "ACCEPTED",
  "INVOICED",
  "CONVERTED",
  "EXPIRED",
  "CANCELLED",
] as const;
export const salesOrderStatusSchema = z.enum(SALES_ORDER_STATUSES);

/** When the invoice of an order is issued. */
export const INVOICE_TIMINGS = ["ON_ACCEPT", "ON_SHIP", "ON_DELIVERY"] as const;
export const invoiceTimingSchema = z.enum(INVOICE_TIMINGS);

export const TAX_PRICINGS = ["EXCLUSIVE", "INCLUSIVE"] as const;
export const taxPricingSchema = z.enum(TAX_PRICINGS);

export const SALES_INVOICE_KINDS = ["SALE", "RETURN"] as const;
export const salesInvoiceKindSchema = z.enum(SALES_INVOICE_KINDS);

/** Whether returned products go back to stock, are scrapped, or do not affect the stock. */
export const STOCK_DISPOSITIONS = ["RESTOCK", "SCRAP", "NONE"] as const;
export const stockDispositionSchema = z.enum(STOCK_DISPOSITIONS);

export const PAYMENT_DIRECTIONS = ["IN", "OUT"] as const;
export const paymentDirectionSchema = z.enum(PAYMENT_DIRECTIONS);

export const PAYMENT_PURPOSES = ["SETTLEMENT", "ADVANCE", "REFUND", "MISC", "CHARGEBACK"] as const;
export const paymentPurposeSchema = z.enum(PAYMENT_PURPOSES);

export const PAYMENT_LINE_METHODS = [
  "CASH",
  "CARD_TERMINAL",
  "GATEWAY",
  "BANK_TRANSFER",
  "CHEQUE",
  "BNPL",
  "SETTLEMENT_DISCOUNT",
] as const;
export const paymentLineMethodSchema = z.enum(PAYMENT_LINE_METHODS);

export const STOCK_DOCUMENT_TYPES = [
  "OPENING",
  "PURCHASE_RECEIPT",
  "ISSUE",
  "WASTE",
  "TRANSFER",
  "ADJUSTMENT",
  "COUNT",
  "RECLASS",
] as const;
export const stockDocumentTypeSchema = z.enum(STOCK_DOCUMENT_TYPES);

/** How a shift was closed: with a cash count, automatically without one, or by a manager with a count and a reason. */
export const SHIFT_CLOSE_KINDS = ["COUNTED", "AUTO", "OVERRIDE"] as const;
export const shiftCloseKindSchema = z.enum(SHIFT_CLOSE_KINDS);

export const BUSINESS_DOCUMENT_TYPES = [
  "SALES_INVOICE",
  "PAYMENT",
  "PURCHASE_INVOICE",
  "STOCK_DOCUMENT",
  "PARTY_ADJUSTMENT",
  "TRANSFER",
  "EXPENSE",
  "CHEQUE_EVENT",
  "SHIFT",
  "INSTALLMENT_PLAN",
  "PAYROLL",
  "OPENING",
  "YEAR_END",
  "MANUAL",
] as const;
export const businessDocumentTypeSchema = z.enum(BUSINESS_DOCUMENT_TYPES);
