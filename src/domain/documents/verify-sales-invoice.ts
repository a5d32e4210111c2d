import { type Amount, amountToString, effectiveUnitPrice } from "../money/amount";
import { type CurrencyTable, money } from "../money/currency";
import { salesTotalsToJSON } from "../money/json";
import { MoneyError } from "../money/money-error";
import { convert, priceRateFor } from "../money/rate";
import { computeSalesTotals, ENGINE_VERSION } from "../money/sales-totals";
import type { SalesTotalsInput } from "../money/sales-totals-types";
import { diffJSON, type Mismatch, type Verification, verify } from "./mismatches";
import { isProratedReturn } from "./return-share";
import { LINE_AMOUNTS, pick } from "./sales-columns";
import type { SalesInvoice, SalesInvoiceLine } from "./sales-invoice";
import { verifyProratedReturn } from "./verify-prorated-return";

type Options = {
  /** The original invoice of a return. */
  origin?: SalesInvoice;
  /** The business's currencies. Without them, the conversion of prices from other currencies is not checked. */
  currencies?: CurrencyTable;
};

/** Recalculates the amounts of an invoice and returns the fields that differ. */
export function verifyInvoiceTotals(
  invoice: SalesInvoice,
  { origin, currencies }: Options = {},
): Verification {
  if (isProratedReturn(invoice)) {
    if (origin) return verifyProratedReturn(invoice, origin);
    return verify("PRORATION", (mismatches) => {
      mismatches.push({ path: "origin", expected: "the origin invoice", actual: null });
    });
  }

  return verify("ENGINE", (mismatches) => {
    const { pricingEngineVersion: version } = invoice;
    if (version !== ENGINE_VERSION) {
      mismatches.push({ path: "pricingEngineVersion", expected: ENGINE_VERSION, actual: version });
      return;
    }
    if (currencies) mismatches.push(...conversionMismatches(invoice, currencies));
    mismatches.push(...unitPriceMismatches(invoice.lines));
    const totals = computeSalesTotals(salesTotalsInputOf(invoice));
    diffJSON(salesTotalsToJSON(totals), storedTotalsJSON(invoice), "", mismatches);
  });
}

/**
 * Omits the base discounts, because the engine rejects a line with both a unit price and a base discount.
 * `unitPriceMismatches` checks that the two agree.
 */
export const salesTotalsInputOf = ({
  currency,
  taxPricing,
  lines,
  pricing,
}: SalesInvoice): SalesTotalsInput => ({
  currency,
  taxPricing,
  lines: lines.map((line) => pick(line, ["quantity", "listUnitPrice", "unitPrice", "taxRate", "discounts"])),
  ...pricing,
});

const ENGINE_COLUMNS = [
  "quantity",
  "listUnitPrice",
  "unitPrice",
  "taxRate",
  ...LINE_AMOUNTS,
  "adjustmentShares",
] as const;

/** Returns the stored amounts in the same JSON form as the results of the engine, so that they can be compared. */
export const storedTotalsJSON = (invoice: SalesInvoice) =>
  salesTotalsToJSON({
    engineVersion: invoice.pricingEngineVersion,
    currency: invoice.currency,
    taxPricing: invoice.taxPricing,
    lines: invoice.lines.map((line, index) => ({ index, ...pick(line, ENGINE_COLUMNS) })),
    ...invoice.totals,
  });

function unitPriceMismatches(lines: readonly SalesInvoiceLine[]): Mismatch[] {
  return lines.flatMap(({ listUnitPrice, baseDiscountPercent, unitPrice }, index) => {
    if (baseDiscountPercent === null) return [];
    const expected = orNullIfRefused(() => effectiveUnitPrice(listUnitPrice, baseDiscountPercent));
    return amountMismatch(`lines[${index}].unitPrice`, expected, unitPrice);
  });
}

function conversionMismatches(invoice: SalesInvoice, currencies: CurrencyTable): Mismatch[] {
  const { mismatches, unchecked } = verifyPriceConversions(invoice, currencies);
  const unknown = unchecked.map((index) => ({
    path: `lines[${index}].priceCurrency`,
    expected: "a currency with a known precision",
    actual: invoice.lines[index].priceCurrency,
  }));
  return [...mismatches, ...unknown];
}

/**
 * Checks list prices that were converted from another currency against the rates in the document. `unchecked` has the
 * indexes of lines that cannot be checked, because one of the two currencies is not in `currencies`.
 */
export function verifyPriceConversions(invoice: SalesInvoice, currencies: CurrencyTable) {
  const { currency, priceRates } = invoice;
  const mismatches: Mismatch[] = [];
  const unchecked: number[] = [];
  for (const [index, { priceCurrency, priceListUnitPrice, listUnitPrice }] of invoice.lines.entries()) {
    if (priceCurrency === null || priceListUnitPrice === null || priceCurrency === currency) continue;
    if (!currencies.has(priceCurrency) || !currencies.has(currency)) {
      unchecked.push(index);
      continue;
    }
    const expected = orNullIfRefused(() => {
      const rate = priceRateFor(priceCurrency, currency, priceRates);
      return convert(money(priceListUnitPrice, priceCurrency), rate, currency, currencies).amount;
    });
    mismatches.push(...amountMismatch(`lines[${index}].listUnitPrice`, expected, listUnitPrice));
  }
  return { mismatches, unchecked };
}

function orNullIfRefused(calculate: () => Amount): Amount | null {
  try {
    return calculate();
  } catch (error) {
    if (error instanceof MoneyError) return null;
    throw error;
  }
}

const amountMismatch = (path: string, expected: Amount | null, actual: Amount): Mismatch[] =>
  expected === actual
    ? []
    : [
        {
          path,
          expected: expected === null ? null : amountToString(expected),
          actual: amountToString(actual),
        },
      ];
