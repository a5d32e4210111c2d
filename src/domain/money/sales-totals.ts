/*
 * Turns a sale's lines, discounts and adjustments into final totals in whole `bigint` amounts. The
 * input is checked, lines are priced and discounts applied, and the result is held in a `Sale`
 * that later steps only read. `settle` then derives tax, adjustments and total from that `Sale`
 * for a given extra discount, so payable rounding can try many discounts without side effects.
 * Once the discount is chosen, the rows are built and the reported totals are summed from them,
 * which keeps the totals and the rows in agreement.
 */
import { allocateLargestRemainder } from "./allocate";
import {
  type Amount,
  amount,
  divRoundHalfUp,
  HUNDRED_PERCENT,
  minAmount,
  type Percent,
  percentOf,
  sumAmounts,
} from "./amount";
import { currencyCode } from "./currency";
import { invalidInput, MoneyError } from "./money-error";
import { applyDiscounts } from "./sales-totals-discounts";
import { type Portion, portionOf, readAmount, readPortion } from "./sales-totals-input";
import { type PricedLine, priceLine } from "./sales-totals-lines";
import type {
  AdjustmentDirection,
  AdjustmentInput,
  AdjustmentRow,
  DiscountRow,
  PayableRounding,
  SalesTotals,
  SalesTotalsInput,
  SalesTotalsLine,
  TaxPricing,
} from "./sales-totals-types";

/** The version of this calculation. Each document stores the version that calculated its totals. */
export const ENGINE_VERSION = 2;

/** Removes the tax from an amount that includes it. */
export const withoutVat = (value: Amount, taxRate: Percent): Amount =>
  amount(divRoundHalfUp(value * HUNDRED_PERCENT, HUNDRED_PERCENT + taxRate));

/** A sale whose discounts are already calculated, but whose tax and adjustments are not. */
type Sale = {
  taxPricing: TaxPricing;
  lines: PricedLine[];
  /**
   * Per line, what is left after discounts on the line itself. With inclusive pricing these
   * amounts still contain tax.
   */
  nets: Amount[];
  invoiceDiscount: Amount;
  adjustments: { input: AdjustmentInput; portion: Portion }[];
};

/** `shares` (of the invoice discount), `nets` and `taxes` have one entry per line, `adjustments` one per adjustment. */
type Settled = { shares: Amount[]; nets: Amount[]; taxes: Amount[]; adjustments: Amount[]; total: Amount };

export function computeSalesTotals(input: SalesTotalsInput): SalesTotals {
  const currency = checkHead(input);
  // Lines are numbered from 1 for error messages, although `index` in the result starts at 0.
  const lines = input.lines.map((line, index) => priceLine(line, index + 1, currency));
  const discounts = applyDiscounts(input.discounts ?? [], lines, currency);
  // Built after `applyDiscounts`, because a campaign can lower single lines and the nets must
  // already reflect that.
  const sale: Sale = {
    taxPricing: input.taxPricing,
    lines,
    nets: lines.map((line) => line.net),
    invoiceDiscount: discounts.invoiceDiscount,
    adjustments: (input.adjustments ?? []).map((adjustment, index) => ({
      input: adjustment,
      portion: readPortion(adjustment, currency, `اضافه/کسر ${index + 1}`),
    })),
  };

  const unrounded = settle(sale, 0n);
  const rounding = input.payableRounding
    ? roundPayable(sale, unrounded.total, readStep(input.payableRounding.step, currency), discounts.remaining)
    : null;
  // If no extra discount was found, the first result still holds and is not calculated again.
  const settled = rounding?.amount ? settle(sale, rounding.amount) : unrounded;
  if (settled.total < 0n) {
    throw new MoneyError("MONEY_NEGATIVE_TOTAL", "جمع کسورات از مبلغ فاکتور بیشتر است.");
  }

  // These rows must exist before the lines are finished, because the residual row, if there is
  // one, is shared among the lines too.
  const adjustments = adjustmentRows(sale, settled, rounding);
  const finished = finishLines(sale, settled, adjustments);
  const sumOf = (field: AmountField) => sumAmounts(finished.map((line) => line[field]));
  const sumOfAdjustments = (direction: AdjustmentDirection) =>
    sumAmounts(adjustments.filter((row) => row.direction === direction).map((row) => row.amount));
  const lineDiscountTotal = sumOf("lineDiscount");
  const invoiceDiscountTotal = sumOf("invoiceDiscountShare");
  const linesTotal = sumOf("totalAmount");
  const additionTotal = sumOfAdjustments("ADDITION");
  const deductionTotal = sumOfAdjustments("DEDUCTION");
  // `total` is summed from the finished rows, so it includes the residual deduction that
  // `settled.total` lacks. With a settled total of 1001 and a residual of 1 it is 1000, the
  // rounding target.
  return {
    engineVersion: ENGINE_VERSION,
    currency,
    taxPricing: sale.taxPricing,
    lines: finished,
    discounts: rounding?.amount ? [...discounts.rows, roundingDiscount(rounding.amount)] : discounts.rows,
    adjustments,
    payableRounding: rounding,
    listGrossTotal: sumOf("listGrossAmount"),
    baseDiscountTotal: sumOf("baseDiscountAmount"),
    grossTotal: sumOf("grossAmount"),
    lineDiscountTotal,
    invoiceDiscountTotal,
    discountTotal: amount(lineDiscountTotal + invoiceDiscountTotal),
    netTotal: sumOf("netAmount"),
    taxTotal: sumOf("taxAmount"),
    linesTotal,
    additionTotal,
    deductionTotal,
    adjustmentTotal: amount(additionTotal - deductionTotal),
    total: amount(linesTotal + additionTotal - deductionTotal),
  };
}

/**
 * Keeps only the keys that hold an amount, so `sumOf` cannot be called with `index` or
 * `adjustmentShares`.
 */
type AmountField = {
  [K in keyof SalesTotalsLine]: SalesTotalsLine[K] extends Amount ? K : never;
}[keyof SalesTotalsLine];

/**
 * Runs before any pricing, since the currency is needed to read every amount. It tests values that
 * the types already promise, because input can come from outside the type system.
 */
function checkHead({ currency, taxPricing, lines, adjustments }: SalesTotalsInput): string {
  if (typeof currency !== "string") {
    throw new MoneyError("MONEY_INVALID_CURRENCY", "سند فروش باید ارز داشته باشد؛ هیچ مبلغی بی‌ارز نیست.");
  }
  currencyCode(currency);
  if (taxPricing !== "EXCLUSIVE" && taxPricing !== "INCLUSIVE") {
    throw invalidInput("نوع قیمت‌گذاری مالیات نامعتبر است.");
  }
  if (!lines?.length) throw invalidInput("سند فروش دست‌کم یک ردیف لازم دارد.");
  if (adjustments?.some(({ direction }) => direction !== "ADDITION" && direction !== "DEDUCTION")) {
    throw invalidInput("جهت اضافه/کسر نامعتبر است.");
  }
  return currency;
}

function readStep(value: unknown, currency: string): Amount {
  const label = "گام گرد کردن مبلغ قابل پرداخت";
  const step = readAmount(value, currency, label);
  // A step of zero would make the remainder in `roundPayable` a division by zero, which throws a
  // `RangeError` for `bigint`.
  if (step === 0n) throw invalidInput(`${label} باید بیشتر از صفر باشد.`);
  return step;
}

/** Splits the invoice discount and `extraDiscount` among the lines, then calculates tax, adjustments and the total. */
function settle(sale: Sale, extraDiscount: Amount): Settled {
  const isInclusive = sale.taxPricing === "INCLUSIVE";
  // The shares add up to the discount exactly and follow the nets. No share exceeds its net as
  // long as the discount is not larger than all nets together.
  const shares = allocateLargestRemainder(sale.invoiceDiscount + extraDiscount, sale.nets);
  const taxes: Amount[] = [];
  let netTotal = 0n;
  let total = 0n;
  const nets = sale.lines.map(({ net, taxRate }, index) => {
    const charged = net - shares[index];
    const netAmount = isInclusive ? withoutVat(charged, taxRate) : charged;
    // With inclusive pricing the tax is the rest after the net is rounded, so both always add up
    // to the charged amount. For 10,900 at 9% that is 10,000 and 900.
    const tax = isInclusive ? charged - netAmount : percentOf(charged, taxRate);
    taxes.push(tax);
    netTotal += netAmount;
    total += netAmount + tax;
    return netAmount;
  });
  // Each percentage is of the same discounted net without tax, so the order of the adjustments
  // does not change their values.
  const adjustments = sale.adjustments.map(({ input, portion }) => {
    const value = portionOf(netTotal, portion);
    total += signedAmount(input.direction, value);
    return value;
  });
  return { shares, nets, taxes, adjustments, total };
}

/**
 * Rounds the payable total down to a multiple of `step`, unless it is less than one `step`. This is done by an extra
 * discount, which also reduces the tax. Because tax is rounded line by line, no formula gives that discount, so a
 * binary search finds the largest one that does not bring the total below the target. What then remains above the
 * target becomes a deduction.
 */
function roundPayable(sale: Sale, total: Amount, step: Amount, remainingNet: Amount): PayableRounding {
  // A negative total also gets an excess of 0 here. It then passes through unchanged and
  // `computeSalesTotals` refuses it.
  const excess = total < step ? 0n : total % step;
  const target = total - excess;
  let reached = total;
  let low = 0n;
  // The extra discount may not exceed what the other discounts left, or some line would be charged
  // less than nothing.
  let high = minAmount(remainingNet, excess);
  // `low` is 0 or a discount already found to keep the total at or above the target, and `reached`
  // is the total it gives. The residual is therefore never negative.
  while (low < high) {
    // Rounded up, because with `high` equal to `low + 1` a middle rounded down would be `low`
    // again and the loop would not end.
    const middle = (low + high + 1n) / 2n;
    const tried = settle(sale, middle).total;
    if (tried >= target) {
      low = middle;
      reached = tried;
    } else {
      high = middle - 1n;
    }
  }
  return { step, target, amount: low, residual: reached - target };
}

/**
 * Placed entirely in `invoiceAmount`, because `settle` spreads it over the lines together with the
 * invoice discount. The rows then still add up to the lines' shares.
 */
const roundingDiscount = (value: Amount): DiscountRow => ({
  index: null,
  kind: "PAYABLE_ROUNDING",
  ref: null,
  lineAmount: 0n,
  invoiceAmount: value,
  amount: value,
  capped: false,
});

const signedAmount = (direction: AdjustmentDirection, value: Amount) =>
  direction === "ADDITION" ? value : -value;

function adjustmentRows(sale: Sale, settled: Settled, rounding: PayableRounding | null): AdjustmentRow[] {
  const rows = sale.adjustments.map(({ input, portion }, index): AdjustmentRow => {
    const value = settled.adjustments[index];
    return {
      index,
      kind: "INPUT",
      direction: input.direction,
      mode: portion.percent === null ? "FIXED" : "PERCENT",
      percent: portion.percent,
      ref: input.ref ?? null,
      amount: value,
      signed: signedAmount(input.direction, value),
    };
  });
  // Added last, so that the `index` of each input row stays equal to its position, which is also
  // its position in every line's `adjustmentShares`.
  if (rounding?.residual) {
    rows.push({
      index: null,
      kind: "PAYABLE_ROUNDING",
      direction: "DEDUCTION",
      mode: "FIXED",
      percent: null,
      ref: null,
      amount: rounding.residual,
      signed: -rounding.residual,
    });
  }
  return rows;
}

function finishLines(sale: Sale, settled: Settled, adjustments: AdjustmentRow[]): SalesTotalsLine[] {
  // When every net is zero there is nothing to weigh by, so equal weights spread an adjustment
  // evenly: 5 over two free lines becomes 3 and 2.
  const weights = settled.nets.some((net) => net > 0n) ? settled.nets : settled.nets.map(() => 1n);
  const adjustmentShares = adjustments.map((row) => allocateLargestRemainder(row.amount, weights));
  return sale.lines.map((line, index) => {
    const netAmount = settled.nets[index];
    const taxAmount = settled.taxes[index];
    // The gross is converted by itself and `discountEx` is the difference to the net, so any
    // rounding ends up in the discount and the three amounts stay consistent.
    const grossEx =
      sale.taxPricing === "INCLUSIVE" ? withoutVat(line.grossAmount, line.taxRate) : line.grossAmount;
    return {
      index,
      quantity: line.quantity,
      listUnitPrice: line.listUnitPrice,
      unitPrice: line.unitPrice,
      listGrossAmount: line.listGrossAmount,
      baseDiscountAmount: line.listGrossAmount - line.grossAmount,
      grossAmount: line.grossAmount,
      lineDiscount: line.lineDiscount,
      invoiceDiscountShare: settled.shares[index],
      grossEx,
      discountEx: grossEx - netAmount,
      netAmount,
      taxRate: line.taxRate,
      taxAmount,
      totalAmount: amount(netAmount + taxAmount),
      adjustmentShares: adjustmentShares.map((shares) => shares[index]),
    };
  });
}
