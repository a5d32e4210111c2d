/*
 * Tests the sales invoice schema and verifyInvoiceTotals on invoices that priceSale has already
 * priced. withTotals and withLine change fields after pricing, which leaves the other amounts as
 * they were and so yields invoices with one chosen contradiction. Refusals are compared as lists
 * of code and path, while mismatches show the recalculated value as expected and the invoice's own
 * value as actual.
 */
import { z } from "zod";
import {
  documentDay as day,
  documentId as id,
  mixedSale,
  priceSale,
  refusals,
  saleLine,
} from "../../../test/documents";
import { documentHash } from "../hosted-service/documents/document-hash";
import { currencyTable, currencyUnit } from "../money/currency";
import { type SalesInvoiceWire, salesInvoiceSchema } from "./sales-invoice";
import type { UnpricedInvoice } from "./sales-invoice-pricing";
import { verifyInvoiceTotals } from "./verify-sales-invoice";

/**
 * Throws when the schema refuses the invoice, so it suits valid ones; the refused cases go through
 * refusals instead.
 */
const decode = (invoice: SalesInvoiceWire) => z.decode(salesInvoiceSchema, invoice);

test.each(["EXCLUSIVE", "INCLUSIVE"] as const)("a priced %s sale comes back as it was sent", (taxPricing) => {
  const sent = priceSale({ ...mixedSale, taxPricing });
  const invoice = decode(sent);
  const written = z.encode(salesInvoiceSchema, invoice);
  // The written form may have fields that the sent one left out, so it has to contain the sent
  // form, not equal it. The second decoding must then give exactly the same invoice.
  expect(written).toMatchObject(sent);
  expect(decode(written)).toEqual(invoice);
  // The hash does not depend on the order of the fields, nor on whether empty ones are missing or null.
  const turned = Object.fromEntries(Object.entries(written).reverse()) as SalesInvoiceWire;
  expect(documentHash(decode(turned))).toBe(documentHash(invoice));
  // Shows that the hash does react to content; a constant hash would pass the line before.
  expect(documentHash({ ...invoice, branchId: 2 })).not.toBe(documentHash(invoice));
});

const withTotals = (change: Partial<SalesInvoiceWire["totals"]>) => {
  const invoice = priceSale(mixedSale);
  return { ...invoice, totals: { ...invoice.totals, ...change } };
};
/**
 * `more` is priced with the invoice, while `change` overwrites every line afterwards. The return
 * cases below therefore give the kind in `more` and the disposition in `change`.
 */
const withLine = (
  change: Partial<SalesInvoiceWire["lines"][number]>,
  more: Partial<UnpricedInvoice> = {},
) => {
  const invoice = priceSale(more);
  return { ...invoice, lines: invoice.lines.map((line) => ({ ...line, ...change })) };
};
/** The invoice as a newer service may send it, with additional fields. */
const withNewFields = (invoice: SalesInvoiceWire): SalesInvoiceWire =>
  JSON.parse(JSON.stringify(invoice), (_, value) =>
    value?.constructor === Object ? { ...value, added: 1 } : value,
  );
const creditDue = (dueDate: string) => priceSale({ settlementTerms: "CREDIT", dueDate });

// The lists are exact in content and order, so an extra issue fails a case too. A wrong total is
// reported twice: at totals.total, because it disagrees with the other amounts, and at totals,
// because pricing again gives another result.
test.each<[string, SalesInvoiceWire, string[]]>([
  ["fields that are new", withNewFields(priceSale(mixedSale)), []],
  ["a cash sale with a due date", priceSale({ dueDate: day }), ["SALES_SETTLEMENT_TERMS dueDate"]],
  ["a credit due on the day", creditDue(day), []],
  ["a credit due before the sale", creditDue("2024-04-30"), ["SALES_SETTLEMENT_TERMS dueDate"]],
  [
    "a discount of nothing, and no further check",
    { ...priceSale(), dueDate: day, pricing: { discounts: [{ kind: "MANUAL" }] } },
    ["SALES_KIND_FIELDS pricing.discounts.0"],
  ],
  [
    "a sale that goes back to stock",
    withLine({ stockDisposition: "RESTOCK" }),
    ["SALES_KIND_FIELDS lines.0.stockDisposition"],
  ],
  ["a return without an invoice", withLine({ stockDisposition: "RESTOCK" }, { kind: "RETURN" }), []],
  [
    "no goods, to scrap",
    withLine({ stockDisposition: "SCRAP", variantId: null }, { kind: "RETURN" }),
    ["SALES_KIND_FIELDS lines.0.stockDisposition"],
  ],
  [
    "lines out of order",
    priceSale({ lines: [saleLine(1), saleLine(3, { id: id(101) })] }),
    ["SALES_LINE_NUMBERING lines.1.lineNo", "SALES_LINE_NUMBERING lines.1.id"],
  ],
  [
    "a wrong total",
    withTotals({ total: "7" }),
    ["SALES_TOTALS_MISMATCH totals.total", "SALES_TOTALS_MISMATCH totals"],
  ],
  [
    "dollars without a rate",
    priceSale({ ...mixedSale, priceRates: [] }),
    ["SALES_PRICE_RATE lines.1.priceCurrency"],
  ],
  [
    "a rate that no price needs",
    priceSale({ priceRates: [{ from: "EUR", to: "IRR", value: "7" }] }),
    ["SALES_PRICE_RATE priceRates.0"],
  ],
  [
    "two rates for one currency, and no further check of prices",
    priceSale({ ...mixedSale, priceRates: [...mixedSale.priceRates, ...mixedSale.priceRates] }),
    ["SALES_PRICE_RATE priceRates"],
  ],
  [
    "toman, converted wrongly",
    priceSale({ lines: [saleLine(1, { priceCurrency: "TMN", priceListUnitPrice: "99" })] }),
    ["SALES_PRICE_RATE lines"],
  ],
])("%s", (_, invoice, expected) => {
  expect(refusals(salesInvoiceSchema, invoice)).toEqual(expected);
});

test("amounts that agree with each other are still priced again", () => {
  const invoice = priceSale({ pricing: { discounts: [{ kind: "MANUAL", percent: "10" }] } });
  // The amounts still hold the 10 percent discount and agree with each other, but 5 percent is now
  // asked for. Pricing the invoice again reveals this, hence a single issue at totals.
  const asked5Percent = { ...invoice, pricing: { discounts: [{ kind: "MANUAL" as const, percent: "5" }] } };
  expect(refusals(salesInvoiceSchema, asked5Percent)).toEqual(["SALES_TOTALS_MISMATCH totals"]);

  const { mismatches } = verifyInvoiceTotals({ ...decode(invoice), pricing: decode(priceSale()).pricing });
  expect(mismatches.slice(0, 2)).toEqual([
    { path: "lines[0].invoiceDiscountShare", expected: "0", actual: "300" },
    { path: "lines[0].discountEx", expected: "0", actual: "300" },
  ]);
  expect(mismatches).toContainEqual({ path: "discounts.length", expected: 0, actual: 1 });
});

test("prices in a foreign currency are followed when its decimals are known", () => {
  const mixed = decode(priceSale(mixedSale));
  const dollars = currencyTable([currencyUnit("USD", 2)]);
  // This table knows no precision for USD, so the price cannot be followed and the currency itself
  // is reported.
  expect(verifyInvoiceTotals(mixed, { currencies: currencyTable() }).mismatches).toEqual([
    { path: "lines[1].priceCurrency", expected: "a currency with a known precision", actual: "USD" },
  ]);
  // With 2 decimals, the price of "2" is 2 cents, but the line was converted from 2 dollars.
  expect(verifyInvoiceTotals(mixed, { currencies: dollars }).mismatches).toEqual([
    { path: "lines[1].listUnitPrice", expected: "12000", actual: "1200001" },
  ]);
});

test("a refusal of the engine is an issue, not a failure", () => {
  const deduction = { ref: "a", name: "کسر", direction: "DEDUCTION" as const, amount: "999999" };
  // The deduction is added after pricing, so it is the schema check that brings it to the engine.
  // The refusal comes back as the one issue, with no mismatch of totals beside it.
  const invoice = { ...priceSale(), pricing: { adjustments: [deduction] } };
  expect(refusals(salesInvoiceSchema, invoice)).toEqual(["SALES_ENGINE_REFUSED totals"]);
});
