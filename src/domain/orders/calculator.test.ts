/*
 * Checks the order arithmetic from reading loose numbers up to settling payments. Missing,
 * negative and unreadable inputs are mixed with normal ones, because service responses and form
 * fields pass through the same functions. Totals of a priced cart are tested both with the
 * service's own figures and with the fallbacks computed from its parts.
 */
import {
  calculateLineTotals,
  calculatePaymentSettlement,
  calculateProportionalShare,
  calculateTaxAmount,
  getLineDiscountTotalsFromPreview,
  getLineTaxTotalsFromPreview,
  normalizeOrderDiscount,
  resolveOrderPreviewTotals,
} from "./calculator";
import { toFiniteNumber } from "./finite-number";

// The fallback of -1 tells an unreadable value from a real 0: null and empty text read as 0, while
// undefined, Persian digits and thousands separators give the fallback.
test.each([
  [" 12.5 ", 12.5],
  ["", 0],
  ["1e3", 1000],
  ["0x10", 16],
  [null, 0],
  [true, 1],
  ["۱۲", -1],
  ["12abc", -1],
  ["1,000", -1],
  ["Infinity", -1],
  [undefined, -1],
  [[], -1],
])("%j reads as %d", (value, number) => {
  expect(toFiniteNumber(value, -1)).toBe(number);
});

// A percentage is capped at 100, an unknown type becomes a fixed amount, and a negative value
// means no discount.
test("a discount in one form", () => {
  expect(normalizeOrderDiscount({ type: "percent", value: 150 })).toEqual({ type: "percent", value: 100 });
  expect(normalizeOrderDiscount({ type: "other", value: "5" })).toEqual({ type: "fixed", value: 5 });
  expect(normalizeOrderDiscount({ type: "fixed", value: -3 })).toBeUndefined();
});

test("taxes and shares", () => {
  expect(calculateTaxAmount(1000, 9)).toBe(90);
  // Of 1090 with 9% included, 1090 / 1.09 = 1000 is the net price. The division leaves a
  // floating-point error, hence the approximate comparison.
  expect(calculateTaxAmount(1090, 9, true)).toBeCloseTo(90);
  expect(calculateTaxAmount(1000, -9)).toBe(0);
  expect(calculateProportionalShare(1, 0, 100)).toBe(0);
  expect(
    calculateLineTotals({ lineBase: 1000, itemDiscount: 100, orderDiscountShare: 100, taxRate: 10 }),
  ).toEqual({ amountAfterDiscount: 800, taxAmount: 80, lineTotal: 880 });
});

// Shipping costs 50 in each case. A null grand total gives 1000 + 90 + 50 = 1140. The preview's
// INCLUSIVE outranks the `false` passed in, so tax is not added again. A shipping discount of 80
// only brings the 50 down to 0.
test.each([
  ["the service's own total", { subtotal: 1000, taxAmount: 90, grandTotal: 1100 }, 1100],
  ["a grand total of null is not a free sale", { subtotal: 1000, taxAmount: 90, grandTotal: null }, 1140],
  ["tax included", { subtotal: 1000, taxAmount: 90, taxCalculationMethod: "INCLUSIVE" }, 1050],
  ["free shipping", { subtotal: 1000, taxAmount: 0, shippingDiscountTotal: 80 }, 1000],
])("total of a priced cart: %s", (_, preview, total) => {
  expect(resolveOrderPreviewTotals({ preview, shippingCost: 50, taxInclusive: false }).total).toBe(total);
});

test("without a stated discount total, the three discounts are added up", () => {
  const preview = {
    subtotal: 1000,
    itemDiscountTotal: 10,
    orderDiscountTotal: "20",
    shippingDiscountTotal: 5,
  };
  expect(resolveOrderPreviewTotals({ preview }).discountTotal).toBe(35);
});

test("discounts and taxes of each line", () => {
  const lineDiscounts = [
    { index: 0, amount: 10 },
    { index: "0", amount: 5 },
    { index: -1, amount: 9 },
    { amount: 9 },
  ];
  const discounts = [{ lineDiscounts }, { disabled: true, lineDiscounts }];
  expect([...getLineDiscountTotalsFromPreview({ discounts })]).toEqual([[0, 15]]);
  const taxLines = [{ index: 1, taxAmount: 9, grossAmount: 109, taxRatePercent: "9" }, { index: 2 }];
  expect([...getLineTaxTotalsFromPreview({ taxLines })]).toEqual([
    [1, { taxAmount: 9, grossAmount: 109, taxRatePercent: 9 }],
    [2, { taxAmount: 0, grossAmount: 0 }],
  ]);
});

// 99.995 is 0.005 short, within the default tolerance of 0.01, so nothing remains. A tolerance of
// -1 or null becomes 0 and leaves the same payment underpaid. 0.1 and "0.2" must add up to exactly
// 0.3.
test.each([
  [[{ amount: 99.995 }], undefined, { isSettled: true, remainingAmount: 0 }],
  [[{ amount: 100, status: "FAILED" }], undefined, { isUnderpaid: true, remainingAmount: 100 }],
  [
    [{ amount: 100 }, { amount: 50, direction: "OUT" }],
    undefined,
    { isUnderpaid: true, remainingAmount: 50 },
  ],
  [[{ amount: "120" }], undefined, { isOverpaid: true, remainingAmount: -20 }],
  [[{ amount: 0.1 }, { amount: "0.2" }], undefined, { paidAmount: 0.3, remainingAmount: 99.7 }],
  [[{ amount: 99.995 }], -1, { isSettled: false, isUnderpaid: true }],
  [[{ amount: 99.995 }], null, { isSettled: false, isUnderpaid: true }],
])("payments %j against 100", (payments, tolerance, expected) => {
  expect(calculatePaymentSettlement(100, payments, tolerance)).toMatchObject(expected);
});
