/*
 * Applies the rules that depend on an invoice's terms and kind, then hands over to
 * checkSalesPricing. checkSalesInvoice builds two reporters, one for invoice fields and one that
 * takes a line index first, and passes them down, so the checks below need no access to the
 * context. Returns split again: with an origin invoice, amounts are shares of that invoice and new
 * discounts are refused; without one, references to an original line are refused. A broken rule is
 * reported and the checks go on.
 */
import type { z } from "zod";
import type { Quantity } from "../money/amount";
import { isProratedReturn } from "./return-share";
import type { SalesInvoice, SalesInvoiceLine } from "./sales-invoice";
import { checkSalesPricing } from "./sales-pricing-checks";
import { contractIssue } from "./wire";

type Code = "SALES_SETTLEMENT_TERMS" | "SALES_KIND_FIELDS" | "SALES_RETURN_ORIGIN" | "SALES_RETURN_BASIS";
type Refuse<Field> = (code: Code, message: string, field?: Field) => void;

export function checkSalesInvoice(invoice: SalesInvoice, context: z.RefinementCtx): void {
  const refuse: Refuse<keyof SalesInvoice> = (code, message, field) =>
    contractIssue(context, code, message, field && [field]);
  // Without a field, the path ends at the index, so the issue belongs to the whole line, such as
  // lines.0.
  const refuseLine =
    (index: number): Refuse<keyof SalesInvoiceLine> =>
    (code, message, field) =>
      contractIssue(context, code, message, ["lines", index, ...(field ? [field] : [])]);

  checkDueDate(invoice, refuse);
  if (invoice.kind === "SALE") checkSale(invoice, refuse, refuseLine);
  else checkReturn(invoice, refuse, refuseLine);
  checkSalesPricing(invoice, context);
}

function checkDueDate(
  { settlementTerms, issueDate, dueDate }: SalesInvoice,
  refuse: Refuse<keyof SalesInvoice>,
): void {
  if (dueDate === null) return;
  if (settlementTerms === "CASH") {
    refuse("SALES_SETTLEMENT_TERMS", "فاکتور نقدی سررسید ندارد.", "dueDate");
  }
  // A due date on the issue date itself passes. A cash invoice with an earlier due date gets both
  // issues.
  if (dueDate < issueDate) {
    refuse("SALES_SETTLEMENT_TERMS", "سررسید پیش از تاریخ فاکتور است.", "dueDate");
  }
}

type RefuseLine = (index: number) => Refuse<keyof SalesInvoiceLine>;

function checkSale(
  { originInvoiceId, lines }: SalesInvoice,
  refuse: Refuse<keyof SalesInvoice>,
  refuseLine: RefuseLine,
): void {
  if (originInvoiceId !== null) {
    refuse("SALES_KIND_FIELDS", "فاکتور فروش فاکتور اصل ندارد.", "originInvoiceId");
  }
  for (const [index, { originLineId, stockDisposition }] of lines.entries()) {
    const refuseThis = refuseLine(index);
    if (originLineId !== null) {
      refuseThis("SALES_KIND_FIELDS", "ردیف فروش ردیف اصل ندارد.", "originLineId");
    }
    if (stockDisposition !== null) {
      refuseThis("SALES_KIND_FIELDS", "ردیف فروش سرنوشت کالا ندارد.", "stockDisposition");
    }
  }
}

function checkReturn(
  invoice: SalesInvoice,
  refuse: Refuse<keyof SalesInvoice>,
  refuseLine: RefuseLine,
): void {
  const { lines, settlementTerms, pricing, totals } = invoice;
  if (settlementTerms !== "CASH") {
    refuse("SALES_SETTLEMENT_TERMS", "برگشت از فروش شرط تسویه ندارد.", "settlementTerms");
  }
  const hasOrigin = isProratedReturn(invoice);
  // The choice is made once for the invoice, so its lines cannot mix the two sets of rules.
  const checkLine = hasOrigin ? checkLineOfOrigin : checkLineWithoutOrigin;
  for (const [index, line] of lines.entries()) {
    checkDisposition(line, refuseLine(index));
    checkLine(line, refuseLine(index));
  }
  if (!hasOrigin) return;

  checkRunningBasis(lines, refuseLine);
  // Both what was asked for in pricing and what came out in totals are examined, so a rounding
  // that stands in one alone is also refused. Discounts on single lines are left to
  // checkLineOfOrigin.
  const asksForMore =
    pricing.discounts.length > 0 ||
    pricing.adjustments.length > 0 ||
    pricing.payableRounding !== null ||
    totals.discounts.length > 0 ||
    totals.payableRounding !== null;
  if (asksForMore) {
    refuse(
      "SALES_RETURN_ORIGIN",
      "برگشت از فاکتور تخفیف، اضافه/کسر یا گرد کردن تازه ندارد؛ سهم‌ها از فاکتور اصل می‌آیند.",
      "pricing",
    );
  }
}

/**
 * NONE is the one disposition that a line without a variant may have. Null is refused first, so
 * the second branch sees a stated disposition.
 */
function checkDisposition(
  { stockDisposition, variantId }: SalesInvoiceLine,
  refuse: Refuse<keyof SalesInvoiceLine>,
): void {
  if (stockDisposition === null) {
    refuse("SALES_KIND_FIELDS", "ردیف برگشت باید سرنوشت کالا داشته باشد.", "stockDisposition");
  } else if (stockDisposition !== "NONE" && variantId === null) {
    const message = "ردیف بدون کالا نمی‌تواند به انبار برگردد یا ضایع شود.";
    refuse("SALES_KIND_FIELDS", message, "stockDisposition");
  }
}

function checkLineOfOrigin(line: SalesInvoiceLine, refuse: Refuse<keyof SalesInvoiceLine>): void {
  if (line.originLineId === null) {
    const message = "هر ردیف برگشت از فاکتور باید به ردیف اصل اشاره کند.";
    refuse("SALES_RETURN_ORIGIN", message, "originLineId");
  }
  if (line.returnedQuantityBefore === null) {
    const message = "ردیف برگشت از فاکتور باید مقدار برگشت‌شدهٔ پیشین (مبنای محاسبه) را داشته باشد.";
    refuse("SALES_RETURN_BASIS", message, "returnedQuantityBefore");
  }
  if (line.discounts.length > 0 || line.baseDiscountPercent !== null) {
    refuse("SALES_RETURN_ORIGIN", "ردیف برگشت از فاکتور تخفیف تازه نمی‌گیرد؛ سهمش از فاکتور اصل می‌آید.");
  }
}

function checkLineWithoutOrigin(line: SalesInvoiceLine, refuse: Refuse<keyof SalesInvoiceLine>): void {
  if (line.originLineId !== null) {
    const message = "برگشت بدون فاکتور اصل نمی‌تواند به ردیف اصل اشاره کند.";
    refuse("SALES_RETURN_ORIGIN", message, "originLineId");
  }
  if (line.returnedQuantityBefore !== null) {
    refuse("SALES_RETURN_BASIS", "مبنای برگشت فقط برای برگشت از فاکتور است.", "returnedQuantityBefore");
  }
  if (line.returnDiscountPercent !== null) {
    refuse("SALES_RETURN_ORIGIN", "درصد برگشت فقط برای برگشت از فاکتور است.", "returnDiscountPercent");
  }
}

/** If two lines return parts of the same original line, the second must count the first as already returned. */
function checkRunningBasis(lines: readonly SalesInvoiceLine[], refuseLine: RefuseLine): void {
  // Maps an original line to the basis that its next return line must state. A first line with
  // basis 1 and quantity 2 stores 3, so the next must state 3. Whether the first basis agrees with
  // the server's records is for assessReturnBasis to tell.
  const running = new Map<string, Quantity>();
  for (const [index, { originLineId, returnedQuantityBefore: basis, quantity }] of lines.entries()) {
    if (originLineId === null || basis === null) continue;
    if ((running.get(originLineId) ?? basis) !== basis) {
      refuseLine(index)(
        "SALES_RETURN_BASIS",
        "مبنای ردیف دوم همان ردیف اصل باید مبنای ردیف قبلی به‌علاوهٔ مقدار آن باشد.",
        "returnedQuantityBefore",
      );
    }
    // The count continues from the basis that the line states, even if it was refused: basis 4 and
    // quantity 1 make 5 the basis due on the next line.
    running.set(originLineId, basis + quantity);
  }
}
