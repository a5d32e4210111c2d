/*
 * Checks how `computeInvoiceTotals` orders and rounds discounts and tax. One invoice is followed
 * through all its amounts, then a table varies lines and discounts and compares the share that
 * each line bears. Small builders keep the table's rows short.
 */
import { computeInvoiceTotals, type InvoiceDiscountInput, type InvoiceTotalsLine } from "./totals";

/**
 * Sets no tax rate unless `rest` has one. The table relies on this, as its check of `total` has no
 * tax term.
 */
const line = (unitPrice: number, rest: Partial<InvoiceTotalsLine> = {}) => ({
  quantity: 1,
  unitPrice,
  ...rest,
});
const percent = (value: number): InvoiceDiscountInput => ({ type: "PERCENT", value });
const amount = (value: number): InvoiceDiscountInput => ({ type: "AMOUNT", value });

test("discounts come off before tax, and the invoice's discount is spread over the lines", () => {
  // The nets are 1001 - 100 = 901 and 500 - 50 = 450. Five percent of 1351 is 67.55, so 68 is
  // spread: 45.35 and 22.65 are cut to 45 and 22, and the odd unit goes to the second line, which
  // has the larger remainder.
  const totals = computeInvoiceTotals(
    [
      { quantity: 3, unitPrice: 333.5, discountPercent: 10, taxRatePercent: 10 },
      { quantity: 1, unitPrice: 500, discountAmount: 50, taxRatePercent: 10 },
    ],
    percent(5),
  );
  expect(totals).toMatchObject({
    subtotal: 1501,
    lineDiscountTotal: 150,
    invoiceDiscountAmount: 68,
    taxTotal: 129,
    total: 1412,
    lines: [
      { invoiceDiscountShare: 45, taxableBase: 856, taxAmount: 86, lineTotal: 942 },
      { invoiceDiscountShare: 23, taxableBase: 427, taxAmount: 43, lineTotal: 470 },
    ],
  });
});

// In the row with fractions, the discount of 0.5 rounds to 1, so 7 is spread over 9 and 10. The
// exact parts, 3.32 and 3.68, become 3 and 4.
test.each<[string, InvoiceTotalsLine[], InvoiceDiscountInput | null, number[]]>([
  [
    "the first of equal lines takes the odd unit",
    [line(100), line(100), line(100)],
    amount(100),
    [34, 33, 33],
  ],
  ["no share exceeds its line", [line(1), line(1), line(1)], amount(2), [1, 1, 0]],
  ["a discount is at most what is left to pay", [line(60), line(40)], amount(500), [60, 40]],
  [
    "a fully discounted line takes no share",
    [line(90, { discountPercent: 150 }), line(90)],
    percent(10),
    [0, 9],
  ],
  [
    "a fixed discount on a line cannot exceed it",
    [line(50, { discountAmount: 80 }), line(10)],
    percent(50),
    [0, 5],
  ],
  [
    "fractions of a line's discount leave whole shares",
    [line(10, { discountAmount: 0.5 }), line(10)],
    amount(7),
    [3, 4],
  ],
  ["what is no amount counts as nothing", [line(Number.NaN), line(-5), line(20)], amount(3), [0, 0, 3]],
  ["nothing sold, nothing taken off", [], amount(100), []],
])("%s", (_, lines, discount, shares) => {
  const totals = computeInvoiceTotals(lines, discount);
  expect(totals.lines.map((priced) => priced.invoiceDiscountShare)).toEqual(shares);
  // The shares must add up to the amount taken off, so a unit lost in rounding would show here.
  expect(totals.invoiceDiscountAmount).toBe(shares.reduce((sum, share) => sum + share, 0));
  expect(totals.total).toBe(totals.subtotal - totals.lineDiscountTotal - totals.invoiceDiscountAmount);
});
