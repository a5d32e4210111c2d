/*
 * Checks that stored settings survive bad data and that rates and prices come out as exact decimal
 * text. The parsing tests feed in wrong types, limits just exceeded and duplicates, and the others
 * trace a rate through adjustment, rounding and conversion.
 */
import {
  applyRatePolicy,
  parseCurrencySettingsValue,
  parseRatePairPolicy,
  parseRateSettingsValue,
  quoteInBusinessCurrency,
  tryLiveUnitPrice,
} from "./settings";

// In the first case the text "7" is not a number, so the id is taken from `baseCurrencyId`.
test.each([
  ['{"businessCurrencyId":"7","baseCurrencyId":7}', { businessCurrencyId: 7 }],
  [
    '{"displayCurrencyCode":"IRR","baseCurrencySymbol":null}',
    { businessCurrencyCode: "IRR", businessCurrencySymbol: null },
  ],
  ['{"displayCurrencyId":0}', undefined],
  ['{"businessCurrencyCode":"TOMAN"}', undefined],
  ["null", undefined],
  ["{", undefined],
  ["", undefined],
])("reads the currency setting %s", (text, expected) => {
  expect(parseCurrencySettingsValue(text)).toEqual(expected);
});

test("a bad field of a rate policy takes its default", () => {
  const policy = {
    from: "USD",
    adjustPercent: "50.0001",
    roundTo: "1,000",
    staleAfterMinutes: 0,
    source: "other",
  };
  // 43,201 is one minute above the 30-day limit and is dropped, while 120 is exactly at its limit
  // and is kept.
  expect(
    parseRatePairPolicy({ ...policy, blockSaleAfterMinutes: 43_201, quoteHoldMinutes: 120 }, "IRR"),
  ).toEqual({
    from: "USD",
    enabled: true,
    source: "auto",
    adjustPercent: "0",
    roundTo: "10000",
    staleAfterMinutes: 60,
    blockSaleAfterMinutes: null,
    quoteHoldMinutes: 120,
  });
  for (const from of ["IRR", "TMN", "US", "US1"]) expect(parseRatePairPolicy({ from }, "IRR")).toBeNull();
});

test("the first valid policy of a currency counts", () => {
  // The first entry becomes "USD" after trimming and upper-casing, so the second is a duplicate.
  const pairs = [{ from: " usd ", roundTo: "5" }, { from: "USD", roundTo: "7" }, [], { from: "X" }];
  const settings = parseRateSettingsValue(JSON.stringify({ pairs, showOnSite: "true" }), "TMN");
  expect(settings.pairs.map(({ from, roundTo }) => [from, roundTo])).toEqual([["USD", "5"]]);
  expect(settings.showOnSite).toBe(false);
  expect(parseRateSettingsValue("{", "TMN")).toEqual({ pairs: [], showOnSite: false });
});

// 582.5 plus 2% is 594.15, and the nearest multiple of 10 is 590. In the last case 0.75 rounds to
// 0 and is raised to 1.
test.each([
  ["582.5", "2", "10", "590"],
  ["582.5", "2", "0", "594.15"],
  ["1.5", "-50", "1000", "1"],
])("the rate %s with %s percent in steps of %s is %s", (rate, adjustPercent, roundTo, expected) => {
  expect(applyRatePolicy(rate, { adjustPercent, roundTo })).toBe(expected);
});

test("quotes in toman are ten times as much in rial", () => {
  expect([quoteInBusinessCurrency("58.25", "IRR"), quoteInBusinessCurrency("58.250", "TMN")]).toEqual([
    "582.5",
    "58.250",
  ]);
});

const rate = { from: "USD", to: "TMN", value: "582.5", observedAt: "2024-01-01T00:00:00.000Z" };
const dollars = { price: "1.25", priceCurrency: "USD", priceCurrencyPrecision: 2, rate, targetPrecision: 0 };

// 1.25 × 582.5 is 728.125, or 728 without decimals. 12.345 first becomes 12.35, the precision of
// its own currency.
test.each([
  [{}, "728"],
  [{ price: 12.345, rate: { ...rate, value: 100 } }, "1235"],
  [{ price: "1,25" }, null],
  [{ targetPrecision: 2 }, null],
  [{ priceCurrency: "EUR" }, null],
  [{ rate: null }, null],
])("the live price with %p is %p", (change, expected) => {
  expect(tryLiveUnitPrice({ ...dollars, ...change })).toBe(expected);
});
