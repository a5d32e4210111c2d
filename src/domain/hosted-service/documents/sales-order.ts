/*
 * Defines the wire format of orders and quotes and derives their types from it. The record checks
 * each field alone, and `checkSalesOrder` then compares fields with each other and checks the
 * prices. Both kinds share one shape, so a field that suits only one of them is nullable here and
 * refused by that later check.
 */
import { z } from "zod";
import {
  invoiceTimingSchema,
  salesChannelSchema,
  salesOrderKindSchema,
  settlementTermsSchema,
  taxPricingSchema,
} from "@/domain/documents/enums";
import { salesInvoiceLineSchema } from "@/domain/documents/sales-invoice";
import {
  engineVersionSchema,
  salesInvoicePricingSchema,
  salesInvoiceTotalsSchema,
} from "@/domain/documents/sales-pricing";
import {
  businessDate,
  currencyCodeValue,
  exchangeRateValue,
  intId,
  opaqueRef,
  orNull,
  text,
  uuidV7Id,
  whenValid,
} from "@/domain/documents/wire";
import { checkSalesOrder } from "./sales-order-checks";

/**
 * Only the name is required, so a buyer can be recorded with nothing else.
 */
export const salesOrderBuyerSchema = z.strictObject({
  name: text(200),
  phone: orNull(text(32)),
  email: orNull(text(200)),
  nationalId: orNull(text(16)),
  economicCode: orNull(text(32)),
});

/**
 * Only the address text is required. Latitude and longitude are checked separately, so one may be
 * present without the other.
 */
export const salesOrderShippingAddressSchema = z.strictObject({
  recipientName: orNull(text(200)),
  phone: orNull(text(32)),
  province: orNull(text(100)),
  city: orNull(text(100)),
  address: text(1000),
  postalCode: orNull(text(16)),
  latitude: orNull(z.number().min(-90).max(90)),
  longitude: orNull(z.number().min(-180).max(180)),
});

/**
 * An order line has no return fields. `invoiceShapeOfOrder` puts them back as null for the pricing
 * checks.
 */
export const salesOrderLineSchema = salesInvoiceLineSchema.omit({
  originLineId: true,
  returnedQuantityBefore: true,
  stockDisposition: true,
});

/**
 * Unknown fields are refused. The defaults are part of an order's hash, because `salesOrderWire`
 * fills them in first: changing one would change the hash of orders that leave the field out.
 * `cashOnDelivery` is true or null and never false, so "no" has a single spelling.
 */
const salesOrderRecord = z.strictObject({
  documentType: z.literal("SALES_ORDER"),
  id: uuidV7Id,
  kind: salesOrderKindSchema.default("ORDER"),
  branchId: intId,
  channel: salesChannelSchema,
  partyId: orNull(opaqueRef),
  /** The details of a buyer for whom the shop has no customer record. */
  buyer: orNull(salesOrderBuyerSchema),
  orderDate: businessDate,
  /** The last day on which a quote is valid. */
  validUntil: orNull(businessDate),
  invoiceTiming: invoiceTimingSchema.default("ON_SHIP"),
  requestedTerms: settlementTermsSchema.default("CASH"),
  cashOnDelivery: orNull(z.literal(true)),
  installmentTermsId: orNull(opaqueRef),
  depositDueDate: orNull(businessDate),
  shippingAddress: orNull(salesOrderShippingAddressSchema),
  note: orNull(text(1000)),
  currency: currencyCodeValue,
  exchangeRate: orNull(exchangeRateValue),
  priceRates: z.array(exchangeRateValue).max(20).default([]),
  taxPricing: taxPricingSchema,
  pricingEngineVersion: engineVersionSchema,
  pricing: salesInvoicePricingSchema,
  lines: z.array(salesOrderLineSchema).min(1).max(1000),
  totals: salesInvoiceTotalsSchema,
});

/** A customer's order, or a quote, priced like the invoice that it may become. */
export const salesOrderSchema = salesOrderRecord.superRefine(checkSalesOrder, whenValid);

/**
 * The decoded form, in which amounts are bigints and defaulted fields are present.
 */
export type SalesOrder = z.output<typeof salesOrderRecord>;
/**
 * The form that is sent, in which fields with a default may be left out.
 */
export type SalesOrderWire = z.input<typeof salesOrderRecord>;
export type SalesOrderLineWire = z.input<typeof salesOrderLineSchema>;
