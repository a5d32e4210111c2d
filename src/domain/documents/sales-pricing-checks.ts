/*
 * Refuses a sales invoice whose stored money does not fit together, and reports what it finds as
 * issues on the zod context. Control enters at `checkSalesPricing`, which first tests lines and
 * totals by plain arithmetic, then currencies and rates, and last compares the amounts with a new
 * run of the engine. The sums are exact bigint sums, so no tolerance is allowed. A wrong amount
 * does not end the run, so one invoice can collect several issues.
 */
import type { z } from "zod";
import { currencyTable } from "../money/currency";
import { MoneyError } from "../money/money-error";
import { checkPriceRates, isFixedPair } from "../money/rate";
import { isProratedReturn } from "./return-share";
import { SUMMED_COLUMNS } from "./sales-columns";
import type { SalesInvoice } from "./sales-invoice";
import { verifyInvoiceTotals, verifyPriceConversions } from "./verify-sales-invoice";
import { checkDocumentRate, contractIssue } from "./wire";

type Path = (string | number)[];

/**
 * Checks that the stored amounts agree with each other and with a new calculation. A return from an invoice is not
 * recalculated here, as that requires the original invoice.
 */
export function checkSalesPricing(invoice: SalesInvoice, context: z.RefinementCtx): void {
  // These steps do not depend on each other's outcome, so the same wrong amount may be reported
  // both by the arithmetic and by the comparison with the engine.
  checkIdentities(invoice, context);
  checkCurrency(invoice, context);
  if (!isProratedReturn(invoice)) checkAgainstEngine(invoice, context);
}

/**
 * These relations must hold for a return from an invoice too. For such a return they matter more,
 * because the engine comparison is skipped.
 */
function checkIdentities(invoice: SalesInvoice, context: z.RefinementCtx): void {
  checkLines(invoice, context);
  checkTotals(invoice, context);
}

/**
 * Starts from 0n, so an empty list adds up to zero. An invoice without deductions therefore needs
 * a `deductionTotal` of 0.
 */
const sum = (values: readonly bigint[]) => values.reduce((total, value) => total + value, 0n);

function checkLines({ lines, taxPricing, totals }: SalesInvoice, context: z.RefinementCtx): void {
  const ids = new Set<string>();
  for (const [index, line] of lines.entries()) {
    const misnumbered = (field: "id" | "lineNo", message: string) =>
      contractIssue(context, "SALES_LINE_NUMBERING", message, ["lines", index, field]);
    // The line at index 2 must have number 3, so a gap, a repetition or a changed order is
    // refused.
    if (line.lineNo !== index + 1) misnumbered("lineNo", "شمارهٔ ردیف‌ها باید از ۱ و پشت سر هم باشد.");
    if (ids.has(line.id)) misnumbered("id", "شناسهٔ ردیف تکراری است.");
    // Added after the test above, so the first use of an id passes and each repetition is refused
    // at its own index.
    ids.add(line.id);

    const refuse = (message: string) =>
      contractIssue(context, "SALES_LINE_ARITHMETIC", message, ["lines", index]);
    const { grossAmount, netAmount, totalAmount } = line;
    // What is charged for the line after both kinds of discount. Three units at 34 with no base
    // discount give a gross of 102; a line discount of 2 and no invoice share leave 100.
    const charged = grossAmount - line.lineDiscount - line.invoiceDiscountShare;
    if (line.unitPrice > line.listUnitPrice) refuse("قیمت واحد از قیمت فهرست بیشتر است.");
    if (line.listGrossAmount - line.baseDiscountAmount !== grossAmount) {
      refuse("ناخالص با ناخالص فهرست و تخفیف پایه نمی‌خواند.");
    }
    if (netAmount + line.taxAmount !== totalAmount) refuse("جمع ردیف با خالص و مالیات نمی‌خواند.");
    if (line.grossEx - line.discountEx !== netAmount) refuse("ستون‌های بدون مالیات با خالص نمی‌خوانند.");
    // Prices without tax: what is charged must be the net amount. A gross of 1000 with discounts
    // of 100 charges 900, and a tax of 90 then comes on top for a total of 990.
    if (taxPricing === "EXCLUSIVE" && (charged !== netAmount || line.grossEx !== grossAmount)) {
      refuse("خالص ردیف با ناخالص و تخفیف‌ها نمی‌خواند.");
    }
    // Prices that contain tax: what is charged must be the total. If 1100 is charged, the net may
    // be 1000 and the tax 100, so the gross and `grossEx` may differ and are not compared.
    if (taxPricing === "INCLUSIVE" && charged !== totalAmount) {
      refuse("جمع ردیف (شامل مالیات) با ناخالص و تخفیف‌ها نمی‌خواند.");
    }
    // Shares are matched to adjustments by position alone, so each line needs one share per
    // adjustment, even where it is zero.
    if (line.adjustmentShares.length !== totals.adjustments.length) {
      refuse("سهم ردیف از اضافات و کسورات با ردیف‌های اضافه/کسر هم‌تعداد نیست.");
    }
  }
}

function checkTotals({ lines, totals }: SalesInvoice, context: z.RefinementCtx): void {
  const { adjustments, linesTotal, additionTotal, deductionTotal, adjustmentTotal } = totals;
  const refuse = (message: string, ...path: Path) =>
    contractIssue(context, "SALES_TOTALS_MISMATCH", message, ["totals", ...path]);

  // Each entry pairs the name of a total with the line column that it sums. `writeTotals` in
  // `sales-return.ts` builds its totals from the same list.
  for (const [total, column] of SUMMED_COLUMNS) {
    if (totals[total] !== sum(lines.map((line) => line[column]))) {
      refuse(`${total} با جمع ردیف‌ها نمی‌خواند.`, total);
    }
  }
  if (totals.discountTotal !== totals.lineDiscountTotal + totals.invoiceDiscountTotal) {
    refuse("جمع تخفیف با تخفیف ردیف و فاکتور نمی‌خواند.", "discountTotal");
  }

  // With a share missing, `adjustmentShares[index]` would be undefined and adding it to a bigint
  // would throw. The sums of shares are then skipped; `checkLines` has already refused the line.
  const areSharesComplete = lines.every((line) => line.adjustmentShares.length === adjustments.length);
  for (const [index, { direction, amount, signed }] of adjustments.entries()) {
    // Amounts and shares carry no sign; only `signed` does. A deduction of 50 has the amount 50
    // and the signed value -50.
    if (signed !== (direction === "ADDITION" ? amount : -amount)) {
      refuse("مبلغ علامت‌دار اضافه/کسر با جهتش نمی‌خواند.", "adjustments", index, "signed");
    }
    if (areSharesComplete && sum(lines.map((line) => line.adjustmentShares[index])) !== amount) {
      refuse("جمع سهم ردیف‌ها از اضافه/کسر با مبلغ آن نمی‌خواند.", "adjustments", index, "amount");
    }
  }
  const sumOf = (direction: "ADDITION" | "DEDUCTION") =>
    sum(adjustments.filter((row) => row.direction === direction).map((row) => row.amount));
  if (additionTotal !== sumOf("ADDITION")) refuse("جمع اضافات با ردیف‌هایش نمی‌خواند.", "additionTotal");
  if (deductionTotal !== sumOf("DEDUCTION")) refuse("جمع کسورات با ردیف‌هایش نمی‌خواند.", "deductionTotal");
  // May be negative: additions of 20 and deductions of 50 give -30, which lowers the invoice's
  // total.
  if (adjustmentTotal !== additionTotal - deductionTotal) {
    refuse("خالص اضافات و کسورات نمی‌خواند.", "adjustmentTotal");
  }
  if (totals.total !== linesTotal + adjustmentTotal) {
    refuse("مبلغ فاکتور با جمع ردیف‌ها و اضافات و کسورات نمی‌خواند.", "total");
  }
}

/** Toman and rial: the only currencies whose number of decimals is known without the business's settings. */
const BUILT_IN_CURRENCIES = currencyTable();

function checkCurrency(invoice: SalesInvoice, context: z.RefinementCtx): void {
  const { currency, priceRates } = invoice;
  const refuse = (message: string, ...path: Path) =>
    contractIssue(context, "SALES_PRICE_RATE", message, path);
  checkDocumentRate(context, currency, invoice.exchangeRate, ["exchangeRate"]);

  const brokenRates = refusalOf(() => checkPriceRates(currency, priceRates));
  if (brokenRates !== null) refuse(brokenRates, "priceRates");
  // The other currency of each pair, whichever way the rate is written. The order of `priceRates`
  // is kept, because the index is used below to point at a superfluous rate.
  const ratedCurrencies = priceRates.map(({ from, to }) => (from === currency ? to : from));

  const usedCurrencies = new Set<string>();
  for (const [index, { priceCurrency, priceListUnitPrice }] of invoice.lines.entries()) {
    const refusePrice = (message: string) => refuse(message, "lines", index, "priceCurrency");
    // Refused if just one of the two is filled. Both null is the usual case of a price in the
    // invoice's own currency.
    if ((priceCurrency === null) !== (priceListUnitPrice === null)) {
      refusePrice("ارز قیمت و قیمت به آن ارز با هم می‌آیند.");
    } else if (priceCurrency === currency) {
      refusePrice("قیمت به ارز خود فاکتور ارز قیمت جدا ندارد.");
    } else if (priceCurrency !== null) {
      usedCurrencies.add(priceCurrency);
      // A fixed pair needs no rate in the document.
      const hasRate = isFixedPair(priceCurrency, currency) || ratedCurrencies.includes(priceCurrency);
      if (brokenRates === null && !hasRate) refusePrice(`فاکتور برای قیمت‌های ${priceCurrency} نرخ ندارد.`);
    }
  }
  // Broken rates are already reported, and conversions checked with them would only add misleading
  // issues.
  if (brokenRates !== null) return;

  // A return from an invoice copies all `priceRates` of the sale, although the lines that used one
  // of them may not be returned, so an unused rate is accepted there.
  if (!isProratedReturn(invoice)) {
    for (const [index, rated] of ratedCurrencies.entries()) {
      if (usedCurrencies.has(rated)) continue;
      refuse(`هیچ ردیفی به ${rated} قیمت ندارد؛ نرخ آن زیادی است.`, "priceRates", index);
    }
  }
  for (const { path } of verifyPriceConversions(invoice, BUILT_IN_CURRENCIES).mismatches) {
    refuse(`قیمت تبدیل‌شدهٔ ردیف با نرخ فاکتور نمی‌خواند (${path}).`, "lines");
  }
}

/**
 * Turns a refusal of the money code into its message. Other errors are thrown again, so that a
 * programming error is not reported as a bad document.
 */
function refusalOf(check: () => void): string | null {
  try {
    check();
    return null;
  } catch (error) {
    if (error instanceof MoneyError) return error.message;
    throw error;
  }
}

function checkAgainstEngine(invoice: SalesInvoice, context: z.RefinementCtx): void {
  const { ok, error, mismatches } = verifyInvoiceTotals(invoice);
  // An engine that refuses the input has produced nothing to compare, so its error is reported in
  // place of mismatches.
  if (error) {
    const message = `موتور قیمت ورودی این سند را نپذیرفت (${error}).`;
    contractIssue(context, "SALES_ENGINE_REFUSED", message, ["totals"]);
  } else if (!ok) {
    // Names at most five paths, to keep the message short when one wrong input has changed many
    // amounts.
    const paths = mismatches.slice(0, 5).map(({ path }) => path);
    const message = `مبلغ‌های سند با محاسبهٔ دوبارهٔ موتور نمی‌خوانند: ${paths.join("، ")}`;
    contractIssue(context, "SALES_TOTALS_MISMATCH", message, ["totals"]);
  }
}
