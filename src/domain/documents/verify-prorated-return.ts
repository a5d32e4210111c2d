/*
 * Recomputes a return from the invoice it refers to and reports the fields whose stored values
 * differ. Heads are compared first, then lines found by their origin id, then adjustment rows by
 * position. The steps share one `mismatches` list: `compare` adds single fields to it, while
 * `diffJSON` receives the list itself for the line amounts. Rates and amounts become text
 * beforehand, so that equal values held in different objects count as equal.
 */
import { amountToString } from "../money/amount";
import { type ExchangeRate, rateValueToString } from "../money/rate";
import { diffJSON, type Mismatch, type Verification, verify } from "./mismatches";
import { atReturnPercent, linePercentOf, prorateReturnOnBasis } from "./return-share";
import { amountTexts, LINE_AMOUNTS, pick } from "./sales-columns";
import type { SalesInvoice, SalesInvoiceLine } from "./sales-invoice";

type Compare = (path: string, expected: unknown, actual: unknown) => void;

/** Recalculates every line of a return from the original invoice's line, and compares the results. */
export function verifyProratedReturn(returned: SalesInvoice, origin: SalesInvoice): Verification {
  return verify("PRORATION", (mismatches) => {
    const compare: Compare = (path, expected, actual) => {
      // Strict inequality compares objects by identity and treats null and undefined as different,
      // so callers must pass primitive values or text.
      if (expected !== actual) mismatches.push({ path, expected, actual });
    };
    compareHeads(returned, origin, compare);
    // The amounts cannot be compared if `origin` is not a sale or not the invoice that was returned, or if the
    // currency, rates or tax mode differ.
    if (mismatches.length > 0) return;

    const originLines = new Map(origin.lines.map((line) => [line.id, line]));
    for (const [index, line] of returned.lines.entries()) {
      const path = `lines[${index}]`;
      const originLine = originLines.get(line.originLineId ?? "");
      // A line without a match is reported under `originLineId` and the loop goes on, so one bad
      // reference does not hide differences in later lines.
      if (originLine) compareLines(line, originLine, origin, path, compare, mismatches);
      else compare(`${path}.originLineId`, "a line of the origin invoice", line.originLineId);
    }
    compareAdjustments(returned, origin, compare);
  });
}

function compareHeads(returned: SalesInvoice, origin: SalesInvoice, compare: Compare): void {
  compare("origin.kind", "SALE", origin.kind);
  compare("originInvoiceId", origin.id, returned.originInvoiceId);
  compare("taxPricing", origin.taxPricing, returned.taxPricing);
  compare("currency", origin.currency, returned.currency);
  compare("exchangeRate", rateText(origin.exchangeRate), rateText(returned.exchangeRate));
  compare("priceRates", ratesText(origin.priceRates), ratesText(returned.priceRates));
}

/**
 * A null rate stays null, so two missing rates match, while a missing rate and a present one
 * differ.
 */
const rateText = (rate: ExchangeRate | null) =>
  rate && `${rate.from}→${rate.to} ${rateValueToString(rate.value)}`;
/**
 * Order counts: the same rates listed in another order give a different text.
 */
const ratesText = (rates: readonly ExchangeRate[]) => rates.map(rateText).join(",");

const PRICES = ["priceCurrency", "priceListUnitPrice", "listUnitPrice", "unitPrice", "taxRate"] as const;

function compareLines(
  line: SalesInvoiceLine,
  originLine: SalesInvoiceLine,
  { taxPricing }: SalesInvoice,
  path: string,
  compare: Compare,
  mismatches: Mismatch[],
): void {
  for (const field of PRICES) compare(`${path}.${field}`, String(originLine[field]), String(line[field]));
  compare(`${path}.variantId`, originLine.variantId, line.variantId);

  // The expected share starts from the origin line; the return supplies just the quantities and
  // its discount percent. A null `returnedQuantityBefore` counts as zero.
  const share = atReturnPercent(
    prorateReturnOnBasis(originLine, taxPricing, line.returnedQuantityBefore ?? 0n, line.quantity),
    taxPricing,
    linePercentOf(originLine),
    line.returnDiscountPercent,
  );
  diffJSON(amountsJSON(share), amountsJSON(line), path, mismatches);
}

const amountsJSON = (line: Pick<SalesInvoiceLine, (typeof LINE_AMOUNTS)[number] | "adjustmentShares">) => ({
  ...amountTexts(pick(line, LINE_AMOUNTS)),
  adjustmentShares: line.adjustmentShares.map(amountToString),
});

function compareAdjustments(returned: SalesInvoice, origin: SalesInvoice, compare: Compare): void {
  const rows = returned.totals.adjustments;
  const originRows = origin.totals.adjustments;
  compare("totals.adjustments.length", originRows.length, rows.length);
  // Rows are paired by position, so after a length difference, such as 2 against 1, the loop could
  // read a missing origin row or pair unrelated ones.
  if (rows.length !== originRows.length) return;
  for (const [index, row] of rows.entries()) {
    const path = `totals.adjustments[${index}]`;
    const originRow = originRows[index];
    for (const field of ["index", "kind", "direction", "mode", "ref"] as const) {
      compare(`${path}.${field}`, originRow[field], row[field]);
    }
    compare(`${path}.percent`, String(originRow.percent), String(row.percent));
  }
}
