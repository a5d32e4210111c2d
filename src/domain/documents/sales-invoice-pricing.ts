/*
 * Turns an unpriced invoice into the full wire form: the wire values are parsed for the engine,
 * computeSalesTotals calculates, and the results are converted back and laid over the input.
 */
import { salesTotalsInputFromJSON, salesTotalsToJSON } from "../money/json";
import { MoneyError } from "../money/money-error";
import { computeSalesTotals } from "../money/sales-totals";
import { LINE_AMOUNTS, pick } from "./sales-columns";
import type { SalesInvoiceLineWire, SalesInvoiceWire } from "./sales-invoice";
import type { SalesInvoiceTotalsWire } from "./sales-pricing";

/**
 * One list drives both the type that drops these columns from the input and the pick that puts
 * them back, so the two cannot diverge.
 */
const PRICED_COLUMNS = ["unitPrice", ...LINE_AMOUNTS, "adjustmentShares"] as const;

export type UnpricedLine = Omit<SalesInvoiceLineWire, (typeof PRICED_COLUMNS)[number]> & {
  /** If missing, the price is calculated from the list price and the base discount. */
  unitPrice?: string | null;
};
export type UnpricedInvoice = Omit<
  SalesInvoiceWire,
  "documentType" | "pricingEngineVersion" | "lines" | "totals"
> & { lines: UnpricedLine[] };

/** Completes an invoice in wire form with all prices and amounts that the pricing engine calculates. */
export function priceSalesInvoice(invoice: UnpricedInvoice): SalesInvoiceWire {
  if (invoice.kind === "RETURN" && invoice.originInvoiceId) {
    throw new MoneyError(
      "MONEY_INVALID_INPUT",
      "برگشت از فاکتور از فاکتور اصل سهم‌بندی می‌شود، نه با موتور قیمت.",
    );
  }
  const input = salesTotalsInputFromJSON({
    ...invoice.pricing,
    currency: invoice.currency,
    taxPricing: invoice.taxPricing,
    lines: invoice.lines,
  });
  // What is left after these four fields are taken out becomes the invoice's totals.
  const { engineVersion, currency, taxPricing, lines, ...totals } = salesTotalsToJSON(
    computeSalesTotals(input),
  );
  // Line results are joined by position, and come last so that they replace a unitPrice the caller
  // gave.
  return {
    ...invoice,
    documentType: "SALES_INVOICE",
    currency,
    taxPricing,
    pricingEngineVersion: engineVersion,
    lines: invoice.lines.map((line, index) => ({ ...line, ...pick(lines[index], PRICED_COLUMNS) })),
    totals: totals as SalesInvoiceTotalsWire,
  };
}
