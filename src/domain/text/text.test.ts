import { convertEnglishToPersian, toLatinDigits } from "./digits";
import { faCount } from "./fa-count";
import { faNumber, MINUS } from "./fa-number";
import { formatNumericDraft, parseMoneyDraft, sanitizeNumericInput } from "./numeric-input";
import { mobileIn, typedMobile } from "./pasted";
import { buildFoldedKey, normalizePersianChars } from "./persian";
import { matches, searchKey } from "./search";
import { amountInWords, numberToPersianWords } from "./words";

// Persian and Arabic digits have separate code points even where they look alike, so the first
// text mixes both with a Latin digit. Counts are capped for display: 99 is still written out, 100
// becomes "۹۹+".
test("digits of all three scripts", () => {
  expect(toLatinDigits("کد ۱۲۳-٤٥٦ x7")).toBe("کد 123-456 x7");
  expect(convertEnglishToPersian("0912-34")).toBe("۰۹۱۲-۳۴");
  expect([faCount(99), faCount(100)]).toEqual(["۹۹", "۹۹+"]);
});

// The expected text comes from the platform itself, so grouping, sign and decimal separator must
// all agree with "fa-IR". By default that format keeps at most three decimals, so 1234.5678 is
// rounded to end in 568.
test.each([0, 7, 999, 1000, -25_000, 123_456_789, Number.MAX_SAFE_INTEGER, 1234.5678, -0.5])(
  "%p looks as the platform would write it",
  (value) => {
    expect(faNumber(value)).toBe(value.toLocaleString("fa-IR"));
  },
);

// Rounding halves to even would turn 2.5 into 2 and 0.125 into 0.12, while the test wants 3 and
// 0.13. 1.005 is harder: its nearest binary value lies slightly below the half, yet 1.01 is
// expected.
test("halves go up, also where the platform takes them to their even neighbour, as an iPhone does", () => {
  // The real constructor is kept before the spy replaces it. If the mock read it from `Intl`, it
  // would call itself without end.
  const { NumberFormat } = Intl;
  const iphone = jest
    .spyOn(Intl, "NumberFormat")
    .mockImplementation(
      (locale, options) => new NumberFormat(locale, { ...options, roundingMode: "halfEven" }),
    );
  const whole = [2.5, -2.5, 3.5, 2.4999, 50_000_000_000.5].map((value) => faNumber(value, 0));
  expect(whole).toEqual(["۳", `${MINUS}۳`, "۴", "۲", "۵۰٬۰۰۰٬۰۰۰٬۰۰۱"]);
  expect([1.005, 1.0049, 0.125].map((value) => faNumber(value, 2))).toEqual(["۱٫۰۱", "۱", "۰٫۱۳"]);
  iphone.mockRestore();
});

// The second text consists of presentation forms, which NFKC first turns into plain Arabic
// letters; only then can the kaf be folded. The non-joiner survives normalizing but not
// `buildFoldedKey`, which also drops spaces and lowers "XL".
test("letters of Arabic keyboards match the Persian ones", () => {
  expect(normalizePersianChars("كتابي آبيِ مى\u200cشود ؤ أ ة جزء")).toBe("کتابی آبی می\u200cشود و ا ه جز");
  expect(normalizePersianChars("\ufedb\ufe98\ufe8e\ufe8f")).toBe("کتاب");
  expect(buildFoldedKey(" مي\u200cشود ۱۲ XL ")).toBe("میشود12xl");
});

// A space in the search separates words, but in the name it is dropped like a non-joiner, so both
// halves of "پخت وپز " are found inside the joined name. A lone non-joiner leaves an empty key,
// which is filtered out, so that search finds everything.
test.each([
  ["پخت وپز ", "پخت\u200cوپز", true],
  ["پذیرايي", "پذیرایی", true],
  ["درامد ۴۲", "42 درآمد", true],
  ["\u200c ", "هرچه", true],
  ["پخت مبل", "پخت\u200cوپز", false],
])("a search for %j finds %j: %s", (search, name, isFound) => {
  expect(matches(search, name)).toBe(isFound);
});

test("a name is the same however it was typed, but not one that holds it", () => {
  expect(searchKey(" فیروزه ای")).toBe(searchKey("فیروزه\u200cای"));
  expect(searchKey("ابی")).toBe(searchKey("آبي"));
  expect(searchKey("آبی")).not.toBe(searchKey("آبی تیره"));
});

// The columns are text, allowed decimals, problem, cleaned draft and value; with a problem the
// value is 0. A comma before three digits groups them, but in "1,50" it is a decimal separator.
// With no decimals allowed, "1,00" still passes as 1. The 400 nines overflow a number to Infinity
// and count as invalid.
test.each([
  ["", 0, undefined, "", 0],
  ["۱۲۳٬۴۵۶", 0, undefined, "123456", 123456],
  ["1,234", 0, undefined, "1234", 1234],
  ["1 234", 0, undefined, "1234", 1234],
  ["1  234", 0, "invalid", "1  234", 0],
  ["12 34", 0, "invalid", "12 34", 0],
  ["12,", 0, "invalid", "12,", 0],
  ["5.", 0, "whole", "5.", 0],
  ["1,50", 0, "whole", "1.50", 0],
  ["1,00", 0, undefined, "1.00", 1],
  ["250.000", 0, "whole", "250.000", 0],
  ["-5", 0, "invalid", "-5", 0],
  ["1e5", 0, "invalid", "1e5", 0],
  ["۱،۵", 2, undefined, "1.5", 1.5],
  ["1,234.567", 2, "decimals", "1234.567", 0],
  ["12.3450", 3, undefined, "12.3450", 12.345],
  ["1.234,5", 2, "invalid", "1.234,5", 0],
  [".", 2, undefined, "0.", 0],
  ["٫۵", 2, undefined, "0.5", 0.5],
  ["9".repeat(400), 0, "invalid", "9".repeat(400), 0],
])("typed amount %j with %i decimals", (text, maxDecimals, problem, draft, value) => {
  expect(parseMoneyDraft(text, maxDecimals)).toEqual({ problem, draft, value });
});

// Each result is fed back in with the next digit added, as in a text field, so a change made too
// early would spoil the digits that follow.
test("a country code that is typed digit by digit turns into a zero once the number is whole", () => {
  const typed = [..."989120004455"].reduce((text, digit) => typedMobile(text + digit), "");
  expect(typed).toBe("09120004455");
});

test.each([
  ["مریم رضایی، پلاک 12، کد پستی 1435678911\nموبایل: ۰۹۱۲ ۳۴۵ ۶۷ ۸۹", "09123456789"],
  ["پلاک ۱۲ +98 (912) 345-6789 واحد ۳، واتساپ 09123456789", "09123456789"],
  ["مریم رضایی 98 912 345 6789", "09123456789"],
  ["خودم 09123456789، گیرنده 09351112233", ""],
  ["پلاک 12، کد پستی 9435678911", ""],
])("the mobile of the message %j", (message, mobile) => {
  expect([mobileIn(message), typedMobile(message)]).toEqual([mobile || message, mobile]);
});

test("a number while it is typed", () => {
  expect(sanitizeNumericInput("۱٬۲۳۴٫۵۶", "decimal", 1)).toBe("1234.5");
  expect(sanitizeNumericInput("12.3.4", "decimal")).toBe("12.34");
  expect(sanitizeNumericInput("12.5", "decimal", 0)).toBe("12.");
  expect(sanitizeNumericInput("-1.5 تومان")).toBe("15");
  expect(["1234567", "1234.5", ".5", "12.", "0012"].map(formatNumericDraft)).toEqual([
    "۱٬۲۳۴٬۵۶۷",
    "۱٬۲۳۴٫۵",
    "۰٫۵",
    "۱۲٫",
    "۰٬۰۱۲",
  ]);
});

// 0.5 has the whole part 0 and gives the word for zero. In 1,000,001 the empty group of thousands
// is left out. 1e18 is the first value beyond the six scales, so it gives "".
test.each([
  [0.5, "صفر"],
  [-7, "منفی هفت"],
  [1000, "یک هزار"],
  [120, "صد و بیست"],
  [2515, "دو هزار و پانصد و پانزده"],
  [1_000_001, "یک میلیون و یک"],
  [2e12, "دو هزار میلیارد"],
  [1e18, ""],
  [Number.NaN, ""],
])("%d in words", (value, words) => {
  expect(numberToPersianWords(value)).toBe(words);
});

// The unit is trimmed before it is joined, so a blank one leaves no space at the end.
test("an amount in words names its unit only when it is whole", () => {
  expect(amountInWords(1500, " تومان ")).toBe("یک هزار و پانصد تومان");
  expect(amountInWords(1500, " ")).toBe("یک هزار و پانصد");
  expect(amountInWords(1.5, "تومان")).toBe("");
});
