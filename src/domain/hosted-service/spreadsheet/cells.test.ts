/*
 * Runs the spreadsheet cell parsers on the spellings people type, in Persian and Latin digits, and
 * compares either the value or the exact Persian message. A parser never throws for the bad cells
 * here; it returns a refusal, which resultOf reduces to its text, so one table can list both
 * outcomes. A blank cell is a success with the value null, not an error.
 */
import { type CellValue, normalizeCellText, type Parsed } from "@/domain/spreadsheet/cell-text";
import { asCode, enumOptions, parseBooleanCell, parseEnumByLabel } from "./code-cells";
import { jalaliDayOf, parseJalaliDate } from "./date-cells";
import { parseMoney, parseNumber } from "./number-cells";

const resultOf = (parsed: Parsed<unknown>) => (parsed.ok ? parsed.value : parsed.error);

// Commas only group digits, so "1,5" is 15, and a fraction of zeros is dropped. `toBe` tells -0
// from 0, so "-0" must give a plain zero. 2 ** 53 is one above the largest safe integer. The last
// cell has 50 characters, of which the message quotes 40: 20 digits, 18 letters from six repeats
// and 2 more.
test.each<[CellValue, { allowNegative?: boolean }, unknown]>([
  ["  ", {}, null],
  ["۱۲٬۳۴۵ ریال", {}, 12345],
  ["1200 rials", {}, 1200],
  ["1.234.567", {}, 1_234_567],
  ["1,5", {}, 15],
  ["12.00", {}, 12],
  ["-0", {}, 0],
  ["(1,200)", {}, "مبلغ نمی‌تواند منفی باشد."],
  ["(1,200)", { allowNegative: true }, -1200],
  ["1200-", { allowNegative: true }, -1200],
  ["−1200", { allowNegative: true }, -1200],
  ["12.50", {}, "مبلغ «12.50» اعشار دارد؛ مبلغ باید عدد صحیح باشد."],
  [12.5, {}, "مبلغ «12.5» اعشار دارد؛ مبلغ باید عدد صحیح باشد."],
  [2 ** 53, {}, "مبلغ بیش از حد مجاز است."],
  ["دوازده", {}, "مبلغ «دوازده» عدد نیست."],
  [true, {}, "مبلغ «true» عدد نیست."],
  ["1".repeat(20) + "الف".repeat(10), {}, `مبلغ «${"1".repeat(20)}${"الف".repeat(6)}ال…» عدد نیست.`],
])("an amount in %j %j", (cell, options, expected) => {
  expect(resultOf(parseMoney(cell, options))).toBe(expected);
});

// Trailing zeros do not count towards the three decimals, so "1.2300" passes. "-1.2345" breaks two
// rules and reports the sign first.
test.each<[CellValue, unknown]>([
  ["1.2300", 1.23],
  [".5", 0.5],
  [0.125, 0.125],
  ["1.2345", "حداکثر ۳ رقم اعشار پذیرفته می‌شود."],
  ["-1.2345", "مقدار نمی‌تواند منفی باشد."],
  ["9007199254740993", "مقدار بیش از حد مجاز است."],
])("a number in %j", (cell, expected) => {
  expect(resultOf(parseNumber(cell))).toBe(expected);
});

// A time is cut off, not converted, whatever zone it names. The last date is built in local time
// and read in local time, so it holds in any zone.
test.each<[CellValue]>([
  ["۱۴۰۳/۱/۵"],
  ["5/1/1403"],
  [14030105],
  ["1403-01-05 14:30"],
  ["2024-03-24T10:00:00Z"],
  ["2024-03-24 10:00 pm"],
  [45375],
  [new Date(2024, 2, 24, 13)],
])("%j is the fifth of Farvardin 1403", (cell) => {
  expect(parseJalaliDate(cell)).toEqual({ ok: true, value: { iso: "2024-03-24", jalali: "1403/01/05" } });
});

// 19999 lies just below the range of serial numbers and is read as text with a single piece. 1404
// is not a leap year, so its last month ends on day 29.
test.each<[CellValue, string]>([
  [19999, "تاریخ «19999» معتبر نیست؛ مثل ۱۴۰۵/۰۷/۲۱ بنویسید."],
  ["1404/12/30", "روز تاریخ «1404/12/30» معتبر نیست؛ این ماه ۲۹ روز دارد."],
  ["1403/13/01", "ماه تاریخ «1403/13/01» معتبر نیست."],
  ["1250/01/01", "سال «1250/01/01» معتبر نیست؛ تاریخ را شمسی بنویسید، مثل ۱۴۰۵/۰۷/۲۱."],
  ["2023-02-29", "تاریخ «2023-02-29» معتبر نیست."],
  [new Date(Number.NaN), "تاریخ معتبر نیست."],
])("%j is no date", (cell, error) => {
  expect(parseJalaliDate(cell)).toEqual({ ok: false, error });
});

// Tehran was at +04:30 that July, so 19:45 UTC was 00:15 on the next day. The winter offset of
// +03:30 would give 23:15 and the wrong date.
test("a zone's summer time counts for the Jalali day of an instant", () => {
  const beforeMidnight = new Date("2021-07-01T19:45:00Z");
  expect(jalaliDayOf(beforeMidnight)).toBe("1400/04/11");
  expect(jalaliDayOf(beforeMidnight, "UTC")).toBe("1400/04/10");
});

test.each<[Parsed<unknown>, unknown]>([
  [asCode(" ۰۱۲ ۳ "), "0123"],
  [asCode("'00123"), "00123"],
  [asCode(1e21), "1000000000000000000000"],
  [asCode(12.5), "کد «12.5» معتبر نیست."],
  [asCode("A-12", { digitsOnly: true }), "کد «A-12» فقط باید عدد باشد."],
  [asCode("12345", { maxLength: 4 }), "کد «12345» بیش از ۴ نویسه است."],
  [parseBooleanCell("✓"), true],
  [parseBooleanCell(1), true],
  [parseBooleanCell("غیر فعال"), false],
  [parseBooleanCell("maybe"), "مقدار «maybe» را «بله» یا «خیر» بنویسید."],
])("a code or yes-or-no cell: %j", (parsed, expected) => {
  expect(resultOf(parsed)).toBe(expected);
});

// The first cell has a space and an Arabic yeh where the label has a zero-width non-joiner and a
// Persian one.
test("a choice is known by its label in any spelling, without its note, and by its aliases", () => {
  const options = enumOptions({ BULK: "فله‌ای (کیلویی)", PIECE: "دانه‌ای" }, { PIECE: ["عددی"] });
  expect(resultOf(parseEnumByLabel("فله اي", options))).toBe("BULK");
  expect(resultOf(parseEnumByLabel("bulk", options))).toBe("BULK");
  expect(resultOf(parseEnumByLabel("عددی", options))).toBe("PIECE");
  expect(resultOf(parseEnumByLabel("بسته", options))).toBe(
    "مقدار «بسته» مجاز نیست؛ یکی از این‌ها را بنویسید: فله‌ای، دانه‌ای.",
  );
});

// The leading apostrophe is removed before a formula but kept before ordinary text. Direction
// marks and no-break spaces alone count as empty.
test.each([
  ["'=SUM(A1)", "=SUM(A1)"],
  ["'abc", "'abc"],
  ["\u200f \u00a0", null],
])("the text of %j", (cell, text) => {
  expect(normalizeCellText(cell)).toBe(text);
});
