/*
 * Tests reading, arithmetic and writing of amounts, quantities and percents that are held as
 * bigint. Each reader gets values it must accept and values it must refuse; rounding at the half,
 * discounted prices and text output follow. Refusals are matched by error name and code, which
 * leaves the wording of messages open.
 */
import {
  AMOUNT_MAX,
  divRoundHalfUp,
  effectiveUnitPrice,
  formatAmount,
  parseAmount,
  parsePercent,
  parseQuantity,
  percentOf,
  QUANTITY_MAX,
  scaledToString,
  sumAmounts,
} from "./amount";

const refusal = (code: string) => expect.objectContaining({ name: "MoneyError", code });

test.each([
  ["۱٬۲۳۴", 1234n],
  ["1 234", 1234n],
  ["1234.00", 1234n],
  ["−۵", -5n],
  ["+5", 5n],
  [" ٥ ", 5n],
  [12, 12n],
])("reads %p as a whole amount", (value, expected) => {
  expect(parseAmount(value)).toBe(expected);
});

// The numbers fail because they are not safe integers. "12.5" is a readable decimal but leaves a
// fraction of the smallest unit.
test.each([
  "1.",
  ".5",
  "12.5",
  "1e3",
  "0x10",
  "12 تومان",
  "",
  "1\u202F234",
  1e21,
  0.5,
  Number.NaN,
  undefined,
])("refuses %p as an amount", (value) => {
  expect(() => parseAmount(value)).toThrow(refusal("MONEY_INVALID_AMOUNT"));
});

test("an amount has at most twenty digits, and only the end of a sum is held to that", () => {
  expect(() => parseAmount("1".repeat(21))).toThrow(refusal("MONEY_OUT_OF_RANGE"));
  // The running sum passes the limit at the second value and is back within it at the third.
  expect(sumAmounts([AMOUNT_MAX, 1n, -1n])).toBe(AMOUNT_MAX);
});

test("quantities and percents keep three decimals and no grouping marks", () => {
  expect(parseQuantity("۱٫۵")).toBe(1500n);
  expect(parseQuantity("999999999999999.999")).toBe(QUANTITY_MAX);
  // 12.3456 percent is 12345.6 thousandths, which `round` turns into 12346. Without that option
  // the same text is refused below.
  expect(parsePercent("12.3456", { round: true })).toBe(12346n);
  // "1,000" fails because grouping marks are not dropped for quantities, and the value with
  // sixteen digits because it lies above `QUANTITY_MAX`.
  for (const value of ["1,5", "1,000", "0.0005", "1000000000000000", 5n]) {
    expect(() => parseQuantity(value)).toThrow(refusal("MONEY_INVALID_QUANTITY"));
  }
  for (const value of ["12.3456", "100.001", "-0.001", undefined]) {
    expect(() => parsePercent(value)).toThrow(refusal("MONEY_INVALID_PERCENT"));
  }
});

test("halves round away from zero on both sides", () => {
  expect([divRoundHalfUp(5n, 2n), divRoundHalfUp(-5n, 2n), divRoundHalfUp(7n, -2n)]).toEqual([3n, -3n, -4n]);
  expect([divRoundHalfUp(-7n, -2n), divRoundHalfUp(1n, 3n)]).toEqual([4n, 0n]);
  // Half of 1005 is 502.5, so both signs meet the exact half.
  expect([percentOf(1005n, 50_000n), percentOf(-1005n, 50_000n)]).toEqual([503n, -503n]);
});

// The first row is 999 × 66.667 percent = 666.003. A percentage below 0 counts as 0 and one above
// 100 as 100.
test.each([
  [999n, "33.333", 666n],
  [1000n, "12.50000", 875n],
  [1000n, "-5", 1000n],
  [1000n, "150", 0n],
  [1000n, "", 1000n],
])("a list price of %p less %p percent is %p", (price, percent, expected) => {
  expect(effectiveUnitPrice(price, percent)).toBe(expected);
});

test("a base discount that is no decimal text is refused", () => {
  for (const percent of ["1,5", Number.NaN, 5n]) {
    expect(() => effectiveUnitPrice(1000n, percent)).toThrow(refusal("MONEY_INVALID_PERCENT"));
  }
});

test("writes amounts with the decimals they have", () => {
  expect([scaledToString(-5n, 3), scaledToString(1200n, 3), scaledToString(7n, 0)]).toEqual([
    "-0.005",
    "1.2",
    "7",
  ]);
  expect(formatAmount(-1234567n, 2)).toBe("−۱۲٬۳۴۵٫۶۷");
  expect(formatAmount(1234500n, 2, { digits: "latin", fixed: true })).toBe("12,345.00");
});
