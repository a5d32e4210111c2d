import {
  formatRateTime,
  livePriceOf,
  type RatedCurrency,
  ratedCurrencyOf,
  ratedCurrencyTitle,
  readReferenceRatesOverview,
} from "./reference-rates";

const rate = { from: "USD", to: "TMN", value: 98500, observedAt: "2025-12-01T08:00:00Z" };
const dollar = { code: " usd ", name: "دلار آمریکا", precision: "2", rate };
const read = (...currencies: object[]) =>
  readReferenceRatesOverview({ businessCurrency: { code: "tmn", precision: 0 }, currencies });

test.each([
  ["the day's rate", [dollar], 12.5, "usd", 1_231_250],
  ["a price of nothing", [dollar], 0, "USD", 0],
  ["no price below zero", [dollar], -1, "USD", null],
  ["no rate for the shop's own money", [dollar, { code: "TMN", rate }], 10, "TMN", null],
  ["no rate between rials and tomans", [dollar, { code: "IRR", rate }], 10, "IRR", null],
  ["a rate that is switched off", [{ ...dollar, policy: { enabled: false } }], 10, "USD", null],
  ["a rate into another currency", [{ ...dollar, rate: { ...rate, to: "IRR" } }], 10, "USD", null],
  ["a rate of an unknown time", [{ ...dollar, rate: { ...rate, observedAt: "now" } }], 10, "USD", null],
])("live price: %s", (_, currencies, price, code, amount) => {
  expect(livePriceOf(read(...currencies), price, code)?.amount ?? null).toBe(amount);
});

test("an answer without currencies is no overview, and a bad currency spoils no other", () => {
  expect(readReferenceRatesOverview({ businessCurrency: { code: "TMN" } })).toBeNull();
  const overview = read({ name: "بدون کد" }, { ...dollar, precision: -1 });
  expect(overview?.currencies).toHaveLength(1);
  expect(ratedCurrencyOf(overview, "USD")).toMatchObject({ precision: 0, rate: { value: "98500" } });
});

test("the time of a rate names its day unless it is today", () => {
  const now = new Date(2025, 11, 22, 18, 0);
  expect(formatRateTime(new Date(2025, 11, 22, 9, 5).toISOString(), now)).toBe("ساعت ۰۹:۰۵");
  expect(formatRateTime(new Date(2025, 11, 21, 9, 5).toISOString(), now)).toBe("۳۰ آذر، ساعت ۰۹:۰۵");
  expect(formatRateTime("yesterday", now)).toBe("");
});

test.each([
  [{ type: "COMMODITY", symbol: "گرم طلا", name: "Gold" }, "گرم طلا"],
  [{ type: "FIAT", symbol: "$", name: "دلار آمریکا" }, "دلار آمریکا"],
  [{ type: "FIAT", symbol: "$", name: "US Dollar" }, "USD"],
])("a rated currency is called %#", (currency, title) => {
  expect(ratedCurrencyTitle({ code: "USD", ...currency } as RatedCurrency)).toBe(title);
});
