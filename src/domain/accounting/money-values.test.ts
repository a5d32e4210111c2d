/*
 * Checks how amounts are read and abbreviated: Persian, Arabic and Latin digits give the same
 * numbers, while unreadable input gives NaN instead of 0.
 */
import {
  compactMoney,
  type FinanceMoneyValue,
  isMoneyValue,
  moneyTone,
  parseMoney,
  partyBalanceLabel,
} from "./money-values";

test.each<[FinanceMoneyValue, number]>([
  ["۱۲٬۵۰۰٫۷۵", 12500.75],
  ["1,234", 1234],
  [" −۵۰۰ ", -500],
  ["–250", -250],
  ["٣٤٥", 345],
  ["1e3", 1000],
  [".5", 0.5],
  [0, 0],
  ["0", 0],
])("reads %j as an amount", (value, amount) => {
  expect(isMoneyValue(value)).toBe(true);
  expect(parseMoney(value)).toBe(amount);
});

// `Number` alone would read an empty string as 0 and "0x10" as 16; the decimal pattern refuses
// both. "1e999" fits the pattern but is infinite.
test.each<[FinanceMoneyValue]>([
  ["12-"],
  ["1.2.3"],
  ["علی"],
  [""],
  ["-"],
  ["0x10"],
  ["1e999"],
  ["12\u200c3"],
  [null],
  [undefined],
  [Number.NaN],
])("%j is no amount, and no settled account", (value) => {
  expect(isMoneyValue(value)).toBe(false);
  expect(parseMoney(value)).toBe(Number.NaN);
  expect(moneyTone(value)).toBe("neutral");
  expect(partyBalanceLabel(value)).toBe("");
});

// The limit is 0.99995 of a scale: 999,949,999 is just below it for 1e9, so it stays at 999.9 of
// the 1e6 scale.
test.each<[number, number, string]>([
  [999_949, 999_949, ""],
  [999_950, 1, "میلیون"],
  [1_250_000, 1.3, "میلیون"],
  [1_249_999, 1.2, "میلیون"],
  [999_949_999, 999.9, "میلیون"],
  [999_950_000, 1, "میلیارد"],
  [999_950_000_000, 1, "هزار میلیارد"],
  [1_500_000_000_000_000, 1500, "هزار میلیارد"],
  [-2_500_000, 2.5, "میلیون"],
  [-0.4, 0, ""],
])("%d is short for %d %s", (amount, value, scale) => {
  expect(compactMoney(amount)).toEqual({ value, scale, negative: amount < 0 });
});
