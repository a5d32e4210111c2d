/*
 * Builds the sales invoice document of an order on first request and keeps it in a map for the
 * place, keyed by invoice id. The order's lines, discount, shipping cost and adjustments are
 * turned into text amounts in minor currency units, and `priceSalesInvoice` makes the document
 * from them. Later requests get the kept document.
 */
import { tehranDayOf } from "@/domain/dates/jalali";
import type { SalesInvoiceWire } from "@/domain/documents/sales-invoice";
import { priceSalesInvoice, type UnpricedLine } from "@/domain/documents/sales-invoice-pricing";
import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import { majorToMinor } from "@/domain/money/currency";
import { soldNameOf } from "../catalog/products";
import { findVariant } from "../inventory/stock";
import { currencyOf } from "../money";
import { type Place, records } from "../shop";
import { TAX_PRICING, VAT_PERCENT } from "./pricing";
import type { Order } from "./records";

const documentsOf = records("invoice-documents", () => new Map<string, SalesInvoiceWire>());

/**
 * Replaces a kept document that has the same id. `void` drops the map that `set` returns.
 */
export const keepInvoice = (place: Place, document: SalesInvoiceWire) =>
  void documentsOf(place).set(document.id, document);

/**
 * Customer 12 becomes "party-12", and a sale without a customer "party-guest".
 */
export const partyIdOf = (customerId: number | null) => `party-${customerId ?? "guest"}`;

/** Returns the name of a sold variant, or a fixed text if the variant has been deleted since. */
export function lineNameOf(place: Place, variantId: number): string {
  // Relies on the `findVariant` of the stock module giving an empty result for a missing variant.
  // The function of the same name in `pricing.ts` throws instead.
  const found = findVariant(place, variantId);
  return found ? soldNameOf(found.product, found.variant) : "کالای حذف‌شده";
}

/**
 * Order items have no `appliedPriceId` in their type, so their invoice lines get null for it.
 */
type Line = { variantId: number; quantity: number; unitPrice: number; appliedPriceId?: number | null };

/** Converts the lines of a sale to invoice lines, and their prices from major to minor currency units. */
export const invoiceLines = (place: Place, lines: readonly Line[], precision: number): UnpricedLine[] =>
  lines.map(({ variantId, quantity, unitPrice, appliedPriceId = null }, index) => ({
    id: newStockDocumentId(),
    lineNo: index + 1,
    variantId,
    description: lineNameOf(place, variantId),
    appliedPriceId,
    quantity: String(quantity),
    listUnitPrice: String(majorToMinor(unitPrice, precision, { round: true })),
    taxRate: String(VAT_PERCENT),
  }));

/** Returns the sales invoice of an order, creating it if needed. Null if the order is not a sale yet. */
export function invoiceOf(place: Place, order: Order): SalesInvoiceWire | null {
  const { salesInvoiceId: id } = order;
  if (!id) return null;
  // A kept document is returned as it is, so changes made to the order afterwards do not show up
  // here.
  const kept = documentsOf(place).get(id);
  if (kept) return kept;

  const { code: currency, precision } = currencyOf(place, order.currencyId);
  // With a precision of 2, a major amount of 12.5 becomes "1250".
  const minor = (major: number) => String(majorToMinor(major, precision, { round: true }));
  // Shipping is treated as one more addition, placed before the order's own adjustments. Zero
  // amounts are filtered out before numbering, so refs stay consecutive: free shipping and two
  // adjustments give refs "1" and "2".
  const shipping = { name: "هزینه ارسال", direction: "ADDITION" as const, amount: order.shippingCost };
  const document = priceSalesInvoice({
    id,
    kind: "SALE",
    branchId: order.branchId,
    channel: "MOBILE",
    partyId: partyIdOf(order.userId),
    issueDate: tehranDayOf(order.createdAt),
    currency,
    taxPricing: TAX_PRICING,
    pricing: {
      discounts: order.discountTotal > 0 ? [{ kind: "MANUAL", amount: minor(order.discountTotal) }] : [],
      adjustments: [shipping, ...order.adjustments]
        .filter(({ amount }) => amount > 0)
        .map(({ name, direction, amount }, index) => ({
          ref: String(index + 1),
          name,
          direction,
          amount: minor(amount),
        })),
    },
    lines: invoiceLines(place, order.items, precision),
  });
  // Without this, each call would build the document again and ask for new line ids, and ids
  // already given out, such as those in the return info, would no longer match.
  keepInvoice(place, document);
  return document;
}
