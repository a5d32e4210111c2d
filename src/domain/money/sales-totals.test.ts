/*
 * Checks the sales calculation from its JSON input to its JSON output, and then how returns split
 * what was sold. Sales go through `price`, which parses wire-form input before calculating, so a
 * refusal can come from the parser or from the calculation. Small sales pin exact amounts that can
 * be worked out by hand, while `mixedSale` combines discounts, taxes, adjustments and rounding and
 * is checked by sums alone. The return tests reuse those totals and require the parts of a line to
 * add up to it exactly.
 */
import { AMOUNT_MAX } from "./amount";
import {
  lineReturnToJSON,
  type SalesTotalsInputJSON,
  salesTotalsInputFromJSON,
  salesTotalsToJSON,
} from "./json";
import { prorateReturnAmount, prorateReturns } from "./return-proration";
import { computeSalesTotals } from "./sales-totals";
import type { SalesTotals } from "./sales-totals-types";

type LineJSON = SalesTotalsInputJSON["lines"][number];

/** One unit at the given price, untaxed. */
const line = (listUnitPrice: number, more: Partial<LineJSON> = {}): LineJSON => ({
  quantity: 1,
  listUnitPrice,
  taxRate: 0,
  ...more,
});
/**
 * Because `more` is spread last, a test can override the currency, the tax pricing or even the
 * lines.
 */
const price = (lines: LineJSON[], more: Partial<SalesTotalsInputJSON> = {}) =>
  computeSalesTotals(salesTotalsInputFromJSON({ currency: "IRR", taxPricing: "EXCLUSIVE", lines, ...more }));

const sum = (values: bigint[]) => values.reduce((total, value) => total + value, 0n);

/**
 * Holds for either tax pricing, because it compares only fields that are stated without tax or
 * with all of it. `discountEx` is used rather than `lineDiscount`, which still contains tax when
 * prices are inclusive.
 */
function expectToAddUp(totals: SalesTotals) {
  for (const row of totals.lines) {
    expect(row.totalAmount).toBe(row.netAmount + row.taxAmount);
    expect(row.grossEx - row.discountEx).toBe(row.netAmount);
    expect(row.netAmount).toBeGreaterThanOrEqual(0n);
  }
  for (const [index, adjustment] of totals.adjustments.entries()) {
    // Shares are unsigned, so they are compared with `amount` and not with `signed`. The deduction
    // left over from rounding is one of these rows and must be shared out too.
    expect(sum(totals.lines.map((row) => row.adjustmentShares[index]))).toBe(adjustment.amount);
  }
  // The discount added by payable rounding has its own row here, so leaving that row out would
  // break this sum.
  expect(sum(totals.discounts.map((row) => row.invoiceAmount))).toBe(totals.invoiceDiscountTotal);
  expect(totals.total).toBe(totals.linesTotal + sum(totals.adjustments.map((row) => row.signed)));
  // The total has to equal the target exactly, also when the extra discount alone could not reach
  // it.
  if (totals.payableRounding) expect(totals.total).toBe(totals.payableRounding.target);
}

test("tax is added to a price, or taken out of one that holds it", () => {
  // 1.5 × 333 is 499.5, which rounds up to 500, and 9% of 500 is 45.
  const [exclusive] = price([line(333, { quantity: "1.5", taxRate: 9 })]).lines;
  expect([exclusive.grossAmount, exclusive.taxAmount]).toEqual([500n, 45n]);
  // The price of 10,900 is 109% of the net, so the net is 10,000 and the remaining 900 is tax.
  const [inclusive] = price([line(10_900, { taxRate: 9 })], { taxPricing: "INCLUSIVE" }).lines;
  expect([inclusive.netAmount, inclusive.taxAmount, inclusive.grossEx]).toEqual([10_000n, 900n, 10_000n]);
});

test("percents of a line are of its gross, percents of the document of what is left", () => {
  // Each 60% is 600 of the same gross of 1000. Together they would be 1200, so the discount stops
  // at 1000 and the total at 0.
  const byLine = price([line(1000, { discounts: [{ percent: 60 }, { percent: 60 }] })]);
  expect([byLine.lineDiscountTotal, byLine.total]).toEqual([1000n, 0n]);
  const tenPercent = { kind: "MANUAL", percent: 10 } as const;
  // The second 10% is taken from the 900 that the first one left, which gives 90.
  const byDocument = price([line(1000)], { discounts: [tenPercent, tenPercent] });
  expect(byDocument.discounts.map((row) => row.amount)).toEqual([100n, 90n]);
});

test("a campaign's cap covers its lines first and then the document", () => {
  const entries = [
    { line: 0, amount: 300 },
    { line: 1, amount: 300 },
  ];
  // The lines ask for 600 together, but the cap allows 500, so each gets 250 and nothing is left
  // for the invoice part of 100.
  const totals = price([line(600), line(400)], {
    discounts: [{ kind: "CAMPAIGN", ref: "spring", lines: entries, invoice: 100, cap: 500 }],
  });
  expect(totals.discounts).toEqual([
    expect.objectContaining({
      ref: "spring",
      lineAmount: 500n,
      invoiceAmount: 0n,
      amount: 500n,
      capped: true,
    }),
  ]);
  expect(totals.lines.map((row) => row.netAmount)).toEqual([350n, 150n]);
});

test("adjustments are of the net and shared out by it, or evenly when nothing is left", () => {
  // The net is 2000, so the total is 2000 + 200 - 3 = 2197. Three units cannot be halved, so the
  // first line takes the odd one.
  const totals = price([line(1000), line(1000)], {
    adjustments: [
      { direction: "ADDITION", percent: 10 },
      { direction: "DEDUCTION", amount: 3 },
    ],
  });
  expect(totals.total).toBe(2197n);
  expect(totals.lines.map((row) => row.adjustmentShares)).toEqual([
    [100n, 2n],
    [100n, 1n],
  ]);
  // With a net of zero on both lines there is no proportion to follow, so 5 is split evenly into 3
  // and 2.
  const free = price([line(0), line(0)], { adjustments: [{ direction: "ADDITION", amount: 5 }] });
  expect(free.lines.map((row) => row.adjustmentShares)).toEqual([[3n], [2n]]);
});

// In the second case 1004 plus 502 tax is 1506. A discount of 337 leaves 667 + 334 = 1001, while
// 338 would give 666 + 333 = 999, below the target, so the last unit becomes a residual. The third
// total is below one step and stays as it is.
test.each([
  [10_000, 9, { target: 10_000n, amount: 826n, residual: 0n }, 10_000n],
  [1004, 50, { target: 1000n, amount: 337n, residual: 1n }, 1000n],
  [500, 0, { target: 500n, amount: 0n, residual: 0n }, 500n],
  [3000, 0, { target: 3000n, amount: 0n, residual: 0n }, 3000n],
])("%p with %p percent tax, rounded to thousands", (listPrice, taxRate, rounding, total) => {
  const totals = price([line(listPrice, { taxRate })], { payableRounding: { step: 1000 } });
  expect(totals.payableRounding).toEqual({ step: 1000n, ...rounding });
  expect(totals.total).toBe(total);
  expectToAddUp(totals);
});

const mixedSale = (taxPricing: "EXCLUSIVE" | "INCLUSIVE", count: number) =>
  price(
    Array.from({ length: count }, (_, index) =>
      line(1_000 + index * 137, {
        quantity: ["1", "2.5", "0.125"][index % 3],
        taxRate: index % 2 ? 10 : 0,
        baseDiscountPercent: index % 4 ? null : "12.5",
      }),
    ),
    {
      taxPricing,
      discounts: [
        { kind: "CAMPAIGN", lines: [{ line: 2, amount: 77 }], invoice: 501 },
        { kind: "MANUAL", percent: "3.333" },
        { kind: "POINTS", amount: 250 },
      ],
      adjustments: [
        { direction: "ADDITION", percent: "1.5" },
        { direction: "DEDUCTION", amount: 99 },
      ],
      payableRounding: { step: 1000 },
    },
  );

test.each(["EXCLUSIVE", "INCLUSIVE"] as const)("every amount of a mixed %s sale adds up", (taxPricing) => {
  for (const count of [3, 8, 50]) expectToAddUp(mixedSale(taxPricing, count));
});

test.each<[string, LineJSON[], Partial<SalesTotalsInputJSON>, string]>([
  ["no lines", [], {}, "سند فروش دست‌کم یک ردیف لازم دارد."],
  [
    "two ways to a unit price",
    [line(10, { unitPrice: 9, baseDiscountPercent: "10" })],
    {},
    "ردیف 1 نمی‌تواند هم قیمت واحد و هم درصد تخفیف پایه داشته باشد.",
  ],
  ["a price above the list", [line(10, { unitPrice: 11 })], {}, "قیمت واحد ردیف 1 از قیمت فهرست بیشتر است."],
  ["a negative price", [line(-1)], {}, "قیمت فهرست ردیف 1 باید مبلغ نامنفی باشد."],
  [
    "an amount beside a percent",
    [line(10, { discounts: [{ amount: 1, percent: 1 }] })],
    {},
    "تخفیف ردیف 1 باید دقیقاً یکی از مبلغ یا درصد را داشته باشد.",
  ],
  [
    "a campaign on a missing line",
    [line(10), line(10)],
    { discounts: [{ kind: "CAMPAIGN", lines: [{ line: 2, amount: 1 }] }] },
    "تخفیف 1 به ردیفی اشاره می‌کند که وجود ندارد.",
  ],
  [
    "no step",
    [line(10)],
    { payableRounding: { step: 0 } },
    "گام گرد کردن مبلغ قابل پرداخت باید بیشتر از صفر باشد.",
  ],
  [
    "more deducted than sold",
    [line(10)],
    { adjustments: [{ direction: "DEDUCTION", amount: 11 }] },
    "جمع کسورات از مبلغ فاکتور بیشتر است.",
  ],
])("refuses %s", (_, lines, more, message) => {
  expect(() => price(lines, more)).toThrow(message);
});

test("a document is written as text, in a fixed order of keys", () => {
  // The deduction is 12.5% of the net of 2000, which is 250. The tax of 180 does not count towards
  // it.
  const totals = price([line(1000, { quantity: "2", taxRate: 9 })], {
    adjustments: [{ direction: "DEDUCTION", percent: "12.5", ref: { id: 7 } }],
  });
  const json = salesTotalsToJSON(totals);
  expect(json.lines[0]).toMatchObject({ index: 0, quantity: "2", taxRate: "9", grossAmount: "2000" });
  // Compared as a string because `toEqual` and `toMatchObject` ignore the order of keys.
  expect(JSON.stringify(json.adjustments)).toBe(
    '[{"index":0,"kind":"INPUT","direction":"DEDUCTION","mode":"PERCENT","percent":"12.5","ref":{"id":7},"amount":"250","signed":"-250"}]',
  );
});

test("the wire form takes grouping marks in amounts but not in quantities", () => {
  expect(price([line(0, { listUnitPrice: "۱٬۵۰۰" })]).total).toBe(1500n);
  expect(() => price([line(10, { quantity: "1,5" })])).toThrow(
    expect.objectContaining({ code: "MONEY_INVALID_QUANTITY" }),
  );
});

test.each(["EXCLUSIVE", "INCLUSIVE"] as const)(
  "returns of %s lines add up to what was sold",
  (taxPricing) => {
    const totals = mixedSale(taxPricing, 3);
    // Quantities are in thousandths, so a quantity of 1 is split into 333, 200 and 467. The last
    // part is whatever remains, so the three always cover the whole line.
    const parts = totals.lines.flatMap(({ index: at, quantity }) =>
      [quantity / 3n, quantity / 5n, quantity - quantity / 3n - quantity / 5n].map((part) => ({
        line: at,
        quantity: part,
      })),
    );
    const returns = prorateReturns(totals, parts);
    for (const [index, sold] of totals.lines.entries()) {
      const ofLine = returns.filter((_, at) => parts[at].line === index);
      for (const field of [
        "grossAmount",
        "lineDiscount",
        "invoiceDiscountShare",
        "netAmount",
        "taxAmount",
        "totalAmount",
      ] as const) {
        expect(sum(ofLine.map((part) => part[field]))).toBe(sold[field]);
      }
      // Only the part that uses up the quantity closes the line.
      expect(ofLine.map((part) => part.closesLine)).toEqual([false, false, true]);
    }
    expect(lineReturnToJSON(returns[0])).toMatchObject({ quantity: "0.333", closesLine: false });
  },
);

test("a return takes the difference of two running values, and no more than is left", () => {
  const units = (returnedQuantity: bigint, returnQuantity: bigint) => ({
    quantity: 3000n,
    returnedQuantity,
    returnQuantity,
  });
  // The running values after each third of 1000 are 333, 667 and 1000, and their differences are
  // 333, 334 and 333. Rounding each third by itself would lose one unit.
  const shares = [0n, 1000n, 2000n].map((returned) => prorateReturnAmount(1000n, units(returned, 1000n)));
  expect(shares).toEqual([333n, 334n, 333n]);
  expect(() => prorateReturnAmount(1000n, units(2000n, 2000n))).toThrow(
    "مقدار برگشتی از مقدار باقی‌ماندهٔ ردیف بیشتر است.",
  );
  const sold = price([line(10)]);
  expect(() => prorateReturns(sold, [{ line: 1, quantity: 1n }])).toThrow(
    "برگشت به ردیفی اشاره می‌کند که وجود ندارد.",
  );
  // Net and tax each fit the limit, but their sum is one too large. Returning the full quantity of
  // 1000 thousandths brings both back whole.
  const huge = { ...sold.lines[0], netAmount: AMOUNT_MAX, taxAmount: 1n };
  expect(() => prorateReturns({ ...sold, lines: [huge] }, [{ line: 0, quantity: 1000n }])).toThrow(
    "مبلغ از سقف قابل ذخیره بیشتر است.",
  );
});
