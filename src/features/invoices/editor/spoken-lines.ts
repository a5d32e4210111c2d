/*
 * Turns the untyped reply to a voice note into draft lines in two passes. The first keeps the
 * entries that have a name and fills in defaults, and the second looks up prices for the lines
 * that are still at zero. The spoken order is kept.
 */
import { asRecord } from "@/core/errors";
import { type InvoiceDraftLine, nextLineKey } from "@/domain/invoices/draft-lines";
import { toFiniteNumber } from "@/domain/orders/finite-number";
import { catalogPrices } from "./catalog-prices";

const textOf = (value: unknown) => (typeof value === "string" && value.trim()) || null;

/** Reads the lines that the service recognized in a voice note. Products without a price get the shop's price. */
export async function spokenLines(
  payload: unknown,
  usualTaxRate: number | null,
): Promise<InvoiceDraftLine[]> {
  // A reply without a list of lines gives an empty result, not an error.
  const said = asRecord(payload)?.lines;
  const lines = (Array.isArray(said) ? said : []).flatMap((value): InvoiceDraftLine[] => {
    const line = asRecord(value);
    const name = textOf(line?.name);
    if (!line || !name) return [];
    const quantity = toFiniteNumber(line.quantity);
    return [
      {
        key: nextLineKey(),
        variantId: toFiniteNumber(line.variantId) || null,
        name,
        unitLabel: textOf(line.unitLabel),
        quantity: quantity > 0 ? quantity : 1,
        unitPrice: Math.max(0, toFiniteNumber(line.unitPrice)),
        discountPercent: null,
        discountAmount: null,
        taxRatePercent: usualTaxRate,
        note: textOf(line.note),
      },
    ];
  });
  const prices = await catalogPrices(lines.filter(({ unitPrice }) => unitPrice === 0));
  // Zero means "no price" here: a spoken 1200 stays, 0 takes the shop's 900, and without either
  // the line stays at 0.
  return lines.map((line) => ({
    ...line,
    unitPrice: line.unitPrice || prices.get(line.variantId ?? 0) || 0,
  }));
}
