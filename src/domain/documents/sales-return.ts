/*
 * Builds a return invoice from a decoded sale and a list of lines to take back. `shareLines` works
 * out each line's part of the original amounts in bigint form, then `writeLine` and `writeTotals`
 * turn the parts into wire texts. Because the totals are summed from the finished lines, they
 * agree with them whatever the rounding did. The order of the requested lines matters, as each may
 * continue from earlier ones for the same original line.
 */
import { z } from "zod";
import {
  type Amount,
  amount,
  amountToString,
  type Percent,
  parsePercent,
  parseQuantity,
  percentToString,
  type Quantity,
  quantityToString,
  sumAmounts,
} from "../money/amount";
import { invalidInput } from "../money/money-error";
import { isGiven } from "../money/sales-totals-input";
import { atReturnPercent, linePercentOf, prorateReturnOnBasis, type ReturnLineShare } from "./return-share";
import { amountTexts, LINE_AMOUNTS, pick, SUMMED_COLUMNS } from "./sales-columns";
import {
  type SalesInvoice,
  type SalesInvoiceLineWire,
  type SalesInvoiceWire,
  salesInvoiceSchema,
} from "./sales-invoice";
import type { SalesInvoiceTotalsWire } from "./sales-pricing";

/**
 * `stockDisposition` is required here, although the invoice schema also allows null for it.
 */
export type SalesReturnRequestLine = Pick<SalesInvoiceLineWire, "id" | "quantity"> & {
  originLineId: string;
  /** The quantity returned before this line. If missing, it is calculated only from earlier lines of this return. */
  returnedQuantityBefore?: string | null;
  /**
   * Missing, null and an empty text all mean that the sale's own percent applies.
   */
  returnDiscountPercent?: string | null;
  description?: string;
  stockDisposition: NonNullable<SalesInvoiceLineWire["stockDisposition"]>;
};

export type SalesReturnRequest = Pick<
  SalesInvoiceWire,
  | "id"
  | "channel"
  | "issueDate"
  | "deviceNumber"
  | "exchangeGroupId"
  | "occurredAt"
  | "tillId"
  | "shiftId"
  | "cashierId"
> &
  Partial<Pick<SalesInvoiceWire, "branchId" | "partyId">> & { lines: readonly SalesReturnRequestLine[] };

/** Builds the return of some lines of a sale, in wire form. Each line gets its share of the original amounts. */
export function prorateSalesReturn(origin: SalesInvoice, request: SalesReturnRequest): SalesInvoiceWire {
  // A return cannot itself be returned, so the chain from a return to its sale has just one step.
  if (origin.kind !== "SALE") throw invalidInput("برگشت فقط از فاکتور فروش ساخته می‌شود.");
  if (request.lines.length === 0) throw invalidInput("برگشت دست‌کم یک ردیف لازم دارد.");

  // The sale is needed in two forms: bigints for the arithmetic, and wire texts so that unchanged
  // fields can be copied without formatting them again.
  const sold = z.encode(salesInvoiceSchema, origin);
  const returned = shareLines(origin, request.lines);
  // Branch and party fall back to those of the sale. Currency, rates, tax mode and engine version
  // are copied, because the shares only have meaning under the terms of the sale. `pricing` stays
  // empty, as these amounts do not come from an engine run.
  return {
    documentType: "SALES_INVOICE",
    id: request.id,
    kind: "RETURN",
    branchId: request.branchId ?? origin.branchId,
    channel: request.channel,
    deviceNumber: request.deviceNumber ?? null,
    partyId: request.partyId ?? origin.partyId,
    salesOrderId: null,
    originInvoiceId: origin.id,
    exchangeGroupId: request.exchangeGroupId ?? null,
    issueDate: request.issueDate,
    occurredAt: request.occurredAt ?? null,
    tillId: request.tillId ?? null,
    shiftId: request.shiftId ?? null,
    cashierId: request.cashierId ?? null,
    settlementTerms: "CASH",
    dueDate: null,
    ...pick(sold, ["currency", "exchangeRate", "priceRates", "taxPricing", "pricingEngineVersion"]),
    pricing: { discounts: [], adjustments: [], payableRounding: null },
    lines: returned.map((line, index) => writeLine(line, index + 1, sold.lines[line.soldAt])),
    totals: writeTotals(
      returned.map(({ share }) => share),
      sold.totals.adjustments ?? [],
    ),
  };
}

type ReturnedLine = {
  request: SalesReturnRequestLine;
  /** The index of the original line in its invoice. */
  soldAt: number;
  /**
   * The quantity already returned before this line, as stated in the request or counted within it.
   */
  basis: Quantity;
  /** The return's own discount percent; null if the sale's percent applies. */
  returnPercent: Percent | null;
  /**
   * The final amounts, with the return's own discount percent already applied.
   */
  share: ReturnLineShare;
};

function shareLines(
  { lines, taxPricing }: SalesInvoice,
  requests: readonly SalesReturnRequestLine[],
): ReturnedLine[] {
  // Finds the original line by id. The index is kept, not the line, because it also selects the
  // same line in the encoded sale.
  const places = new Map(lines.map((line, index) => [line.id, index]));
  // Per original line, the quantity returned so far. It is changed inside the `map` below, so the
  // requests must be handled in order.
  const running = new Map<string, Quantity>();
  return requests.map((request, index) => {
    const { originLineId, returnedQuantityBefore, returnDiscountPercent } = request;
    const soldAt = places.get(originLineId);
    if (soldAt === undefined) {
      throw invalidInput(`ردیف ${index + 1} برگشت به ردیفی از این فاکتور اشاره نمی‌کند.`);
    }
    const quantity = parseQuantity(request.quantity);
    // A stated "0" counts as given and restarts at zero. Two lines of 1 without a basis start at 0
    // and 1; if the second states "0", both start at 0 and get the same share.
    const basis = isGiven(returnedQuantityBefore)
      ? parseQuantity(returnedQuantityBefore)
      : (running.get(originLineId) ?? 0n);
    // Done for a stated basis too: after a line of 1 that states "2", the next line without a
    // basis starts at 3.
    running.set(originLineId, basis + quantity);

    const salePercent = linePercentOf(lines[soldAt]);
    const askedPercent = returnDiscountPercent ? parsePercent(returnDiscountPercent) : null;
    // Asking for the sale's own percent is not a change. A sale at 10 percent returned at "10" is
    // stored with null, just like a return that asks for nothing.
    const returnPercent = askedPercent === salePercent ? null : askedPercent;
    // First the plain share at the sale's discount; `atReturnPercent` then adapts it if the return
    // has its own percent.
    const share = prorateReturnOnBasis(lines[soldAt], taxPricing, basis, quantity);
    return {
      request,
      soldAt,
      basis,
      returnPercent,
      share: atReturnPercent(share, taxPricing, salePercent, returnPercent),
    };
  });
}

/**
 * Fields that describe the goods and their price are copied from the sale, and the amounts come
 * from the share. The discount inputs are emptied, because their effect is already in those
 * amounts and must not be applied again.
 */
const writeLine = (
  { request, basis, returnPercent, share }: ReturnedLine,
  lineNo: number,
  sold: SalesInvoiceLineWire,
): SalesInvoiceLineWire => ({
  ...pick(sold, [
    "variantId",
    "revenueAccountId",
    "goodsNationalId",
    "taxCategoryId",
    "priceCurrency",
    "priceListUnitPrice",
    "listUnitPrice",
    "unitPrice",
    "taxRate",
  ]),
  id: request.id,
  lineNo,
  description: request.description ?? sold.description,
  appliedPriceId: null,
  quantity: quantityToString(share.quantity),
  baseDiscountPercent: null,
  discounts: [],
  ...amountTexts(pick(share, LINE_AMOUNTS)),
  adjustmentShares: share.adjustmentShares.map(amountToString),
  originLineId: request.originLineId,
  returnedQuantityBefore: quantityToString(basis),
  stockDisposition: request.stockDisposition,
  returnDiscountPercent: returnPercent === null ? null : percentToString(returnPercent),
});

/**
 * Sums the lines instead of prorating the sale's totals. Two lines of 33 and 34 give 67, which
 * `checkTotals` will find again; a separately rounded total could differ by one.
 */
function writeTotals(
  shares: readonly ReturnLineShare[],
  soldAdjustments: NonNullable<SalesInvoiceTotalsWire["adjustments"]>,
): SalesInvoiceTotalsWire {
  // `Object.fromEntries` loses the names of the keys, so the cast restores them for the uses
  // below.
  const sums = Object.fromEntries(
    SUMMED_COLUMNS.map(([total, column]) => [total, sumAmounts(shares.map((share) => share[column]))]),
  ) as Record<(typeof SUMMED_COLUMNS)[number][0], Amount>;

  // Keeps a row for each adjustment of the sale, in the same order and even if its value is zero,
  // since the shares of the lines are matched to the rows by position.
  const adjustments = soldAdjustments.map((row, index) => ({
    row,
    value: sumAmounts(shares.map((share) => share.adjustmentShares[index])),
  }));
  // Values carry no sign here, so additions and deductions are summed apart and subtracted
  // afterwards.
  const sumOf = (direction: "ADDITION" | "DEDUCTION") =>
    sumAmounts(adjustments.filter(({ row }) => row.direction === direction).map(({ value }) => value));
  const additionTotal = sumOf("ADDITION");
  const deductionTotal = sumOf("DEDUCTION");
  const adjustmentTotal = additionTotal - deductionTotal;
  // Each adjustment row keeps the sale's index, kind, mode, percent and ref, and only its amounts
  // are replaced. The index thus still refers to the sale's `pricing`, not to the empty one of the
  // return. A rounding row of the sale is carried over as such a row, while `payableRounding`
  // itself is null.
  return {
    discounts: [],
    adjustments: adjustments.map(({ row, value }) => ({
      ...row,
      amount: amountToString(value),
      signed: amountToString(row.direction === "ADDITION" ? value : -value),
    })),
    payableRounding: null,
    ...amountTexts({
      ...sums,
      discountTotal: amount(sums.lineDiscountTotal + sums.invoiceDiscountTotal),
      additionTotal,
      deductionTotal,
      adjustmentTotal,
      total: amount(sums.linesTotal + adjustmentTotal),
    }),
  };
}
