/*
 * Sends a cart to the pricing service and turns the untyped reply into a `DiscountPreview`. Totals
 * that cannot be read become NaN so that a later check can refuse the quote, while tax or price
 * lines without a usable index or variant are dropped and the rest kept. Missing optional figures
 * become 0, null or undefined instead.
 */
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { record, text } from "@/core/http/shape";
import type {
  DiscountPreview,
  OrderDiscountPreview,
  PreviewLine,
  PreviewTaxLine,
} from "@/domain/orders/discount-preview";
import { toFiniteNumber } from "@/domain/orders/finite-number";
import type { SaleDiscountRequest } from "./pricing";

/**
 * Differs from 0, which would pass for a real amount. NaN is unequal even to itself, so test for
 * it with `isReadable`, not with `===`.
 */
const UNREADABLE = Number.NaN;

const numberOf = (value: unknown) => toFiniteNumber(value, UNREADABLE);
const isReadable = (value: unknown) => !Number.isNaN(numberOf(value));

/**
 * Asks the service to price a cart. Each call sends one request; the caller has to ignore outdated replies and show
 * errors.
 */
export async function validateDiscount(request: SaleDiscountRequest): Promise<DiscountPreview> {
  const body = { ...request, channel: request.channel ?? "MOBILE" };
  const result = await api.v0.discounts.validate.post(body);
  return readReply(result, "پیش‌نمایش تخفیف دریافت نشد", readDiscountPreview).payload;
}

type SentPreview = OrderDiscountPreview & { total?: unknown; lines?: unknown };
const readSent = record<SentPreview>({ subtotal: text, discountTotal: text, total: text });

/** Reads the service's price preview. Unreadable totals become NaN, and `validateSalePricingQuote` rejects them. */
export function readDiscountPreview(value: unknown): DiscountPreview {
  const preview = readSent(value);
  const { grandTotal, taxRatePercent, taxLines, lines } = preview;
  // The spread has to come first so that the converted values below replace the raw ones. A
  // missing `grandTotal` stays null, but one that is present and unreadable becomes NaN. A tax
  // rate of -5 becomes 0, and an unreadable one undefined.
  return {
    ...preview,
    subtotal: numberOf(preview.subtotal),
    itemDiscountTotal: numberOf(preview.itemDiscountTotal),
    orderDiscountTotal: numberOf(preview.orderDiscountTotal),
    discountTotal: numberOf(preview.discountTotal),
    total: numberOf(preview.total),
    shippingDiscountTotal: numberOf(preview.shippingDiscountTotal ?? 0),
    taxAmount: numberOf(preview.taxAmount ?? 0),
    grandTotal: grandTotal == null ? null : numberOf(grandTotal),
    taxRatePercent: isReadable(taxRatePercent) ? Math.max(0, numberOf(taxRatePercent)) : undefined,
    taxLines: Array.isArray(taxLines) ? taxLines.flatMap((line) => readTaxLine(line) ?? []) : undefined,
    lines: Array.isArray(lines) ? lines.flatMap((line) => readLine(line) ?? []) : undefined,
  };
}

function readTaxLine(value: unknown): PreviewTaxLine | null {
  const line = asRecord(value);
  // The negated comparison also rejects NaN, so a line without a readable index is dropped. Index
  // 0 is valid.
  if (!line || !(numberOf(line.index) >= 0)) return null;
  return {
    index: numberOf(line.index),
    taxAmount: toFiniteNumber(line.taxAmount),
    grossAmount: toFiniteNumber(line.grossAmount),
    ...(isReadable(line.taxRatePercent) && { taxRatePercent: Math.max(0, numberOf(line.taxRatePercent)) }),
  };
}

function readLine(value: unknown): PreviewLine | null {
  const line = asRecord(value);
  if (!line || !(numberOf(line.variantId) > 0)) return null;
  // An unreadable index becomes -1, which is no position in a list, and the line is still kept.
  return {
    index: toFiniteNumber(line.index, -1),
    variantId: numberOf(line.variantId),
    quantity: toFiniteNumber(line.quantity),
    unitPrice: toFiniteNumber(line.unitPrice),
    subtotal: toFiniteNumber(line.subtotal),
    appliedPriceId: idOrNull(line.appliedPriceId),
    customerGroupId: idOrNull(line.customerGroupId),
  };
}

/**
 * Accepts positive whole numbers alone: 7 stays 7, while 0, -3 and 2.5 give null.
 */
function idOrNull(value: unknown): number | null {
  const id = toFiniteNumber(value);
  return Number.isInteger(id) && id > 0 ? id : null;
}
