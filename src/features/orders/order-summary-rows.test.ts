/*
 * Checks which rows `orderSummaryRows` returns, in which order and with which amounts. Each case
 * changes a few fields of a plain order and lists the rows expected after the goods row, which is
 * present in every case.
 */
import { type OrderSummary, orderSummaryRows } from "./order-summary-rows";

/**
 * `String` as the formatter keeps amounts bare, so a discount of 120 reads "-120". The zero
 * amounts and false flags leave only the goods row.
 */
const PLAIN: OrderSummary = {
  formatPrice: String,
  subtotal: 1000,
  manualDiscountAmount: 0,
  shippingCost: 0,
  hasPricingPreview: true,
  previewDiscountTotal: 0,
  taxLabel: "مالیات",
  taxAmount: 0,
  isTaxInPrices: false,
  hasPayments: false,
  totalPaid: 0,
  remaining: 0,
  isOverpaid: false,
  isSettled: false,
};

/**
 * `remaining` stays 0 unless a case sets it; the partly paid one uses 1000 - 150 = 850.
 */
const PAID = { hasPayments: true, totalPaid: 150 };

// With a quote of 150 and 50 typed in, the others make up 100 and the sum gets its own row.
// Without a quote, only the typed 50 counts.
test.each<[string, Partial<OrderSummary>, string[]]>([
  ["nothing but goods", {}, []],
  ["tax on top", { taxAmount: 90 }, ["مالیات 90"]],
  ["tax that lies in the prices", { taxAmount: 90, isTaxInPrices: true }, []],
  ["settled without payments", { isSettled: true }, []],
  ["the service's discounts alone", { previewDiscountTotal: 120 }, ["تخفیف کل -120"]],
  [
    "a discount typed in, among others",
    { previewDiscountTotal: 150, manualDiscountAmount: 50 },
    ["تخفیف دستی -50", "سایر تخفیف‌ها -100", "تخفیف کل -150"],
  ],
  [
    "a discount typed in before there is a quote",
    { hasPricingPreview: false, previewDiscountTotal: 150, manualDiscountAmount: 50 },
    ["تخفیف دستی -50"],
  ],
  ["a discount that the service did not accept", { manualDiscountAmount: 50 }, []],
  [
    "additions and deductions",
    {
      adjustments: [
        { name: "پیک", direction: "ADDITION", amount: 30 },
        { name: "پورسانت", direction: "DEDUCTION", amount: 20 },
        { name: "نصب", direction: "ADDITION", amount: 0 },
      ],
    },
    ["پیک \u200E+30", "پورسانت -20"],
  ],
  [
    "more paid than owed",
    { ...PAID, remaining: -50, isOverpaid: true, isSettled: true },
    ["جمع پرداخت‌های ثبت‌شده 150", "اضافه پرداخت 50"],
  ],
  ["all paid", { ...PAID, isSettled: true }, ["جمع پرداخت‌های ثبت‌شده 150", "تسویه شد 0"]],
  ["cancelled", { ...PAID, remaining: 850, isCancelled: true }, ["جمع پرداخت‌های ثبت‌شده 150"]],
  [
    "cancelled, and the money given back",
    { ...PAID, totalPaid: 0, isSettled: true, isCancelled: true },
    ["جمع پرداخت‌های ثبت‌شده 0"],
  ],
  ["partly paid", { ...PAID, remaining: 850 }, ["جمع پرداخت‌های ثبت‌شده 150", "مانده پس از پرداخت 850"]],
])("%s", (_, changes, expected) => {
  // Only label and value are compared, so a wrong `tone` or `key` would not fail these cases.
  const rows = orderSummaryRows({ ...PLAIN, ...changes }).map(({ label, value }) => `${label} ${value}`);
  expect(rows).toEqual(["جمع اقلام 1000", ...expected]);
});
