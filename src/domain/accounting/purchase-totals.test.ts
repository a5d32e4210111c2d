/*
 * Checks purchase totals from end to end: how discount, freight and tax are spread over the lines,
 * which figures are refused with which code, and how written numbers are read. `goods` and
 * `service` build the input lines, and `numbers` makes the bigint results comparable with plain
 * literals.
 */
import { computePurchaseInvoiceTotals, type PurchaseTotalsLine } from "./purchase-totals";

const goods = (quantity: PurchaseTotalsLine["quantity"], unitCost: number | string, taxRate?: number) => ({
  isGoods: true,
  quantity,
  unitCost,
  taxRate,
});
const service = { ...goods(1, 1000), isGoods: false };

/**
 * `JSON.stringify` throws on a bigint, so the replacer turns each one into a number first. This is
 * exact only for amounts within the safe integer range.
 */
const numbers = (value: unknown) =>
  JSON.parse(JSON.stringify(value, (_, one) => (typeof one === "bigint" ? Number(one) : one)));

// The discount of 1000 is split 400 to 600 by net amount, leaving bases of 1600 and 2400. These
// bases set the freight shares of 200 and 300 and the 9 % tax of 144 and 216. The tax is
// recoverable by default, so the first cost is 1600 + 200 = 1800.
test("discount, freight and tax are shared out over the lines to the last unit", () => {
  const totals = computePurchaseInvoiceTotals([goods(2, 1000, 9), goods(1, 3000, 9)], {
    discountTotal: 1000,
    shippingTotal: 500,
  });
  expect(numbers(totals)).toEqual({
    lines: [
      { net: 2000, invoiceDiscountShare: 400, landedCostShare: 200, tax: 144, total: 2144, cost: 1800 },
      { net: 3000, invoiceDiscountShare: 600, landedCostShare: 300, tax: 216, total: 3216, cost: 2700 },
    ],
    subtotal: 5000,
    goodsAmount: 5000,
    serviceAmount: 0,
    taxTotal: 360,
    discountTotal: 1000,
    shippingTotal: 500,
    grandTotal: 4860,
    goodsCost: 4500,
    landedCostPolicy: "CAPITALIZE",
    vatRecoverable: true,
  });
});

test("freight stays off services, and tax that cannot be set off belongs to the cost", () => {
  const mixed = computePurchaseInvoiceTotals([service, goods("1.5", 333, 10)], {
    shippingTotal: 301,
    vatRecoverable: false,
  });
  // 1.5 × 333 = 499.5 rounds up to 500; the 10 % tax is calculated from the rounded amount.
  expect(numbers(mixed)).toMatchObject({
    lines: [{ landedCostShare: 0 }, { net: 500, landedCostShare: 301, cost: 851 }],
    grandTotal: 1851,
  });
  // Without goods the policy defaults to `EXPENSE`, so the freight raises the grand total but no
  // line's cost.
  expect(numbers(computePurchaseInvoiceTotals([service], { shippingTotal: 5 }))).toMatchObject({
    landedCostPolicy: "EXPENSE",
    grandTotal: 1005,
    goodsCost: 0,
  });
});

test.each([
  [[goods("0.0005", 1)], {}, "PURCHASE_LINE_QUANTITY", /^ردیف ۱: تعداد/],
  [[goods(1, 1), goods(0.0000001, 1)], {}, "PURCHASE_LINE_QUANTITY", /^ردیف ۲/],
  [[goods("۲", 1)], {}, "PURCHASE_LINE_QUANTITY", /تعداد/],
  [[goods(1, 12.5)], {}, "PURCHASE_LINE_NEGATIVE", /«بهای واحد» باید عدد صحیح/],
  [[goods(1, -5)], {}, "PURCHASE_LINE_NEGATIVE", /منفی پذیرفته نیست/],
  [[{ ...goods(1, 5), discountAmount: 6 }], {}, "PURCHASE_LINE_DISCOUNT_EXCEEDS", /تخفیف از مبلغ/],
  [[goods(1, 5, 100.001)], {}, "PURCHASE_LINE_TAX_RATE", /بین ۰ و ۱۰۰/],
  [[goods(1, 5)], { shippingTotal: -1 }, "PURCHASE_INVOICE_NEGATIVE", /منفی/],
  [[goods(1, 5)], { discountTotal: 6 }, "PURCHASE_INVOICE_DISCOUNT_EXCEEDS", /بیشتر است/],
  [[goods(1, 5)], { discountTotal: 5, shippingTotal: 1 }, "PURCHASE_FREIGHT_WITHOUT_GOODS", /حمل/],
  [[], { shippingTotal: 1, landedCostPolicy: "CAPITALIZE" }, "PURCHASE_FREIGHT_WITHOUT_GOODS", /حمل/],
] as const)("refuses %j with %j: %s", (lines, options, code, message) => {
  const compute = () => computePurchaseInvoiceTotals(lines, options);
  expect(compute).toThrow(expect.objectContaining({ code, message: expect.stringMatching(message) }));
});

// Extra decimals are accepted if they are zeros, so 2.5000 × 12.0 is 30. A blank unit cost counts
// as 0.
test("figures are read as they are written", () => {
  const lines = [goods("2.5000", "12.0"), goods(2n, ""), goods("1e3", 1)];
  expect(numbers(computePurchaseInvoiceTotals(lines)).lines.map(({ net }: { net: number }) => net)).toEqual([
    30, 0, 1000,
  ]);
});
