/*
 * Checks exchange rates from creation to use: which values are accepted, how amounts are converted
 * and rounded, how a total stays equal to its parts, and which rates one document may carry. The
 * last groups cover the boundary functions, which hand out amounts as decimal text or in another
 * currency and refuse a result that does not fit unless rounding is requested. The tests share one
 * currency table and one dollar rate, and expect failures by error code or by message.
 */
import { toBoundaryCurrency, toBoundaryDecimal } from "./boundary";
import { currencyTable, money } from "./currency";
import {
  checkPriceRates,
  convert,
  convertPrice,
  convertTotalAndSplit,
  exchangeRate,
  priceRateFor,
  TOMAN_RIAL_RATE,
} from "./rate";

const refusal = (code: string, message?: string) =>
  expect.objectContaining({ code, ...(message && { message }) });
const currencies = currencyTable([
  { code: "USD", precision: 2 },
  { code: "EUR", precision: 2 },
]);
/**
 * One dollar is 600,000 rials. The Persian digits also show that rate text need not be in Latin
 * digits.
 */
const dollar = exchangeRate("USD", "IRR", "۶۰۰۰۰۰");

// In order: a grouping mark, an eleventh decimal, a value below 1, a bigint that is already scaled
// and so means 1 / RATE_SCALE, a currency paired with itself, a wrong toman rate, and the fixed
// pair the wrong way round.
test.each([
  ["USD", "IRR", "600,000"],
  ["USD", "IRR", "600000.00000000001"],
  ["USD", "IRR", "0.5"],
  ["USD", "IRR", 1n],
  ["USD", "USD", "1"],
  ["TMN", "IRR", "11"],
  ["IRR", "TMN", "10"],
])("no rate from %s to %s at %p", (from, to, value) => {
  expect(() => exchangeRate(from, to, value)).toThrow(refusal("MONEY_INVALID_RATE"));
});

// Amounts are in minor units: 1250 cents × 600,000 / 100 is 7,500,000 rials. Halves round away
// from zero, so 155 rials, or 15.5 tomans, become 16, and -155 become -16.
test.each([
  [1250n, "USD", dollar, "IRR", 7_500_000n],
  [7_500_001n, "IRR", dollar, "USD", 1250n],
  [15n, "TMN", null, "IRR", 150n],
  [155n, "IRR", exchangeRate("TMN", "IRR", "10"), "TMN", 16n],
  [-155n, "IRR", null, "TMN", -16n],
  [100n, "USD", null, "USD", 100n],
])("%p %s is %4$p %3$s", (value, from, rate, to, expected) => {
  expect(convert(money(value, from), rate, to, currencies)).toEqual(money(expected, to));
});

test("a conversion takes exactly the rate that it needs", () => {
  const dollars = money(100n, "USD");
  expect(() => convert(dollars, dollar, "USD", currencies)).toThrow(refusal("MONEY_INVALID_RATE"));
  expect(() => convert(dollars, null, "EUR", currencies)).toThrow(refusal("MONEY_RATE_MISSING"));
  // Sharing only the target currency is not enough: both sides of the rate must match the
  // conversion.
  expect(() => convert(dollars, exchangeRate("EUR", "IRR", "700000"), "IRR", currencies)).toThrow(
    refusal("MONEY_INVALID_RATE", "نرخ EUR→IRR برای تبدیل USD به IRR نیست."),
  );
});

test("sides that balance still balance after conversion", () => {
  const total = money(1000n, "IRR");
  // 1000 rials become 100 tomans, and the parts 33.3 and 66.7 become 33 and 67, which still add up
  // to 100.
  const converted = convertTotalAndSplit(total, [[333n, 667n], [1000n]], null, "TMN", currencies);
  expect(converted).toEqual({ total: money(100n, "TMN"), sides: [[33n, 67n], [100n]] });
  expect(() => convertTotalAndSplit(total, [[1000n], [999n]], null, "TMN", currencies)).toThrow(
    refusal("MONEY_INVALID_INPUT", "جمع سوی 2 با مبلغ کل نمی‌خواند؛ تبدیل تراز نمی‌ماند."),
  );
});

test("a document has one rate for each foreign currency, against its own", () => {
  expect(convertPrice(money(100n, "USD"), "IRR", [dollar], currencies)).toEqual(money(600_000n, "IRR"));
  // Null is not a failure here: `convert` falls back to the fixed toman rate by itself.
  expect(priceRateFor("TMN", "IRR", [])).toBeNull();
  expect(() => priceRateFor("EUR", "IRR", [dollar])).toThrow(refusal("MONEY_RATE_MISSING"));
  for (const [document, rates] of [
    ["IRR", [dollar, dollar]],
    ["IRR", [TOMAN_RIAL_RATE]],
    ["TMN", [dollar]],
  ] as const) {
    expect(() => checkPriceRates(document, rates)).toThrow(refusal("MONEY_INVALID_RATE"));
  }
});

// 12.55 tomans are 125.5 rials, which gives 126 or 125 depending on the rounding. The numbers 1e21
// and 1.5e-7 must come out without an exponent. In the last case, 12.5 dollars are 750,000 tomans
// by the base rate, then 7,500,000 rials by the fixed one.
test.each([
  ["12.5", "TMN", "IRR", {}, "125"],
  ["12.55", "TMN", "IRR", { decimals: 0, rounding: "halfUp" }, "126"],
  ["12.55", "TMN", "IRR", { decimals: 0, rounding: "truncate" }, "125"],
  ["125", "IRR", "TMN", {}, "12.5"],
  ["-125", "IRR", "TMN", { decimals: 0, rounding: "halfUp" }, "-13"],
  ["-125", "IRR", "TMN", { decimals: 0, rounding: "truncate" }, "-12"],
  [1e21, "IRR", "IRR", {}, "1000000000000000000000"],
  [1.5e-7, "IRR", "IRR", {}, "0.00000015"],
  [
    "12.5",
    "USD",
    "IRR",
    { base: "TMN", baseRate: exchangeRate("USD", "TMN", "60000"), currencies },
    "7500000",
  ],
] as const)("%p %s leaves as %s with %p: %s", (value, from, to, options, expected) => {
  expect(toBoundaryDecimal(value, from, to, options)).toBe(expected);
});

// Exponents and Persian digits are refused as amount text here, although `exchangeRate` accepts
// Persian digits.
test.each([
  [
    "12.55",
    "TMN",
    "IRR",
    { decimals: 0 },
    "مبلغ 125.5 IRR (از TMN) عدد صحیحی از واحد IRR نیست و گرد نمی‌شود.",
  ],
  ["12.345", "IRR", "IRR", { decimals: 2 }, "مبلغ 12.345 IRR بیش از 2 رقم اعشار دارد."],
  ["1e3", "IRR", "IRR", {}, "مبلغ باید عددی ده‌دهی باشد."],
  ["۱۲", "IRR", "IRR", {}, "مبلغ باید عددی ده‌دهی باشد."],
  ["1", "USD", "IRR", {}, "ارز پایهٔ کسب‌وکار نسبت ثابتی با ریال ندارد؛ مبلغ USD در این مرز پذیرفته نمی‌شود."],
  ["1", "IRR", "USD", {}, "ارز USD نسبت ثابتی با ریال ندارد و مبلغ IRR در این مرز به آن تبدیل نمی‌شود."],
])("%p %s does not leave as %s with %p", (value, from, to, options, message) => {
  expect(() => toBoundaryDecimal(value, from, to, options)).toThrow(message);
});

test("rials leave as whole tomans only, unless rounding is asked for", () => {
  expect(toBoundaryCurrency(money(150n, "IRR"), "TMN")).toEqual(money(15n, "TMN"));
  expect(() => toBoundaryCurrency(money(155n, "IRR"), "TMN")).toThrow(refusal("BOUNDARY_INEXACT"));
  expect(toBoundaryCurrency(money(155n, "IRR"), "TMN", { rounding: "halfUp" })).toEqual(money(16n, "TMN"));
});
