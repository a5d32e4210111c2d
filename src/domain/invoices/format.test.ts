/*
 * Checks the Persian text of amounts, quantities, dates and number words, mainly at rounding and
 * sign edges.
 */
import { amountToPersianWords, formatJalaliDate, formatMoneyFa, formatQuantityFa } from "./format";

// -0.5 rounds to negative zero, which is not below zero, so no minus is printed.
test.each<[string, string]>([
  [formatMoneyFa(1_234_567), "۱,۲۳۴,۵۶۷"],
  [formatMoneyFa(999.5), "۱,۰۰۰"],
  [formatMoneyFa(-1500), "−۱,۵۰۰"],
  [formatMoneyFa(-0.5), "۰"],
  [formatQuantityFa(1000), "۱۰۰۰"],
  [formatQuantityFa(1 / 3), "۰٫۳۳۳"],
  [formatQuantityFa(2.0001), "۲"],
  [formatJalaliDate("2024-03-24T08:30:00Z"), "۱۴۰۳/۰۱/۰۵"],
  [formatJalaliDate("someday"), ""],
  [amountToPersianWords(-25.9), "بیست و پنج"],
  [amountToPersianWords(1_000_001), "یک میلیون و یک"],
  [amountToPersianWords(0.9), "صفر"],
])("printed as %s", (printed, expected) => {
  expect(printed).toBe(expected);
});
