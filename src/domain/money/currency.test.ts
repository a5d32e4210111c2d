/*
 * Checks how currency codes and precisions are settled, that amounts of two currencies cannot be
 * combined, and that major and minor units convert into each other exactly. Refusals are matched
 * by error code, and by message where the wording matters.
 */
import {
  addMoney,
  amountIn,
  currencyPrecision,
  currencyTable,
  majorToMinor,
  minorToMajor,
  money,
  parseMajorUnits,
} from "./currency";

/**
 * Matches an error by the listed properties alone, so a test that gives no message accepts any
 * wording.
 */
const refusal = (code: string, message?: string) =>
  expect.objectContaining({ code, ...(message && { message }) });

test("rial and toman have no decimals, whatever a list says", () => {
  const table = currencyTable([
    { code: "USD", precision: 2 },
    { code: "USD", precision: 3 },
  ]);
  // USD is listed twice and the later precision, 3, wins; TMN is present without being listed.
  expect([table.precision("USD"), table.precision("TMN"), table.has("EUR")]).toEqual([3, 0, false]);
  expect(() => table.unit("EUR")).toThrow(refusal("MONEY_INVALID_CURRENCY"));
  expect(() => currencyTable([{ code: "IRR", precision: 2 }])).toThrow(
    refusal("MONEY_INVALID_PRECISION", "دقت ارز IRR باید 0 باشد."),
  );
});

test.each([
  [" usd", [{ code: "USD", precision: 2 }], 2],
  ["USD", { USD: 3 }, 3],
  ["IRR", 2, 0],
  ["TMN", undefined, 0],
  ["USD", 2.5, undefined],
  ["", 2, undefined],
])("the precision of %p in %p is %p", (code, source, expected) => {
  expect(currencyPrecision(code, source)).toBe(expected);
});

test("money of two currencies never meets", () => {
  expect(() => addMoney(money(100n, "IRR"), money(5n, "TMN"))).toThrow(
    refusal("CURRENCY_MISMATCH", "مبلغ به ارز TMN است و با ارز IRR جمع نمی‌شود."),
  );
  expect(() => amountIn("5", "IRR", "سقف")).toThrow(refusal("MONEY_INVALID_INPUT", "سقف باید مبلغ باشد."));
  expect(() => money(10n ** 20n, "IRR")).toThrow(refusal("MONEY_OUT_OF_RANGE"));
});

test("major units become minor ones and back without loss", () => {
  expect(majorToMinor("۱۲٫۵", 2)).toBe(1250n);
  expect(majorToMinor(12n, 2)).toBe(1200n);
  // With rounding allowed, the surplus decimal is rounded half up: 1234.5 minor units become 1235.
  expect(majorToMinor("12.345", 2, { round: true })).toBe(1235n);
  expect(parseMajorUnits("۱٬۲۳۴", 0)).toBe(1234n);
  // Trailing zeros are dropped, so 1250 comes back as "12.5" and not "12.50".
  expect([minorToMajor(1250n, 2), minorToMajor(5n, 2), minorToMajor(-5n, 0)]).toEqual(["12.5", "0.05", "-5"]);
  // Covers a surplus decimal without rounding, a thousands separator, a number too large to store
  // and NaN; all four end in the same error code.
  for (const value of ["12.345", "1,234", "9".repeat(21), Number.NaN]) {
    expect(() => majorToMinor(value, 2)).toThrow(refusal("MONEY_INVALID_AMOUNT"));
  }
});
