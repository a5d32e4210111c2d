/*
 * Checks the calculations behind the reports without rendering anything: grouping and nesting
 * statement rows, scaling bars, wording percentages and changes, sorting debts by age, and working
 * out sales rates. The expected Persian texts are compared exactly, including digits and invisible
 * marks.
 */
import type { FinancialStatementRow } from "@/domain/accounting/records";
import { agingBuckets, partiesInBucket } from "./aging/aging";
import { describeDelta, moneyDelta } from "./kit/delta";
import { formatPercent, formatShare, scaleBars } from "./kit/shares";
import { groupStatement, nestStatementRows } from "./kit/statement";
import { layOutStatement } from "./kit/statement-layout";
import { toSalesReturns } from "./sales/sales-shapes";

/**
 * The amount is 1 and the section is "assets" for every row, so only kind, key and depth tell the
 * rows apart.
 */
const row = (kind: string, key: string, depth = 0): FinancialStatementRow => ({
  kind,
  key,
  depth,
  section: "assets",
  title: key,
  amount: 1,
});

test("a statement's rows stand under their headings", () => {
  // The line comes before its section row on purpose: the section is then created without a title,
  // which the later row fills in.
  const rows = [row("line", "a"), row("section", "دارایی"), row("subtotal", "s"), row("total", "t")];
  const { sections, totals } = groupStatement(rows);
  expect(sections).toEqual([{ key: "assets", title: "دارایی", rows: [rows[0]], subtotal: rows[2] }]);
  expect(totals).toEqual({ t: rows[3] });

  // "d" is no deeper than "g", so it starts a block without a heading, and "e" joins that block.
  // "h" has no rows beneath it and becomes its own only row.
  const nested = [
    row("line", "a"),
    row("group", "g"),
    row("line", "b", 1),
    row("line", "c", 1),
    row("line", "d"),
    row("line", "e"),
    row("group", "h"),
  ];
  const blocks = nestStatementRows({ rows: nested });
  expect(blocks.map(({ group, rows: own }) => [group?.key, own.map(({ key }) => key).join("")])).toEqual([
    [undefined, "a"],
    ["g", "bc"],
    [undefined, "de"],
    ["h", "h"],
  ]);
});

test("bars compare the rows of the whole section, and a section of zeros is empty", () => {
  const worth = (amount: number, ...[kind, key, depth]: Parameters<typeof row>) => ({
    ...row(kind, key, depth),
    amount,
  });
  // The sizes add up to 500 and the largest is 400. So "a" has a fraction of 100 / 400 = 0.25 and
  // a share of 100 / 500 = 0.2.
  const rows = [
    worth(100, "line", "a"),
    worth(0, "line", "b"),
    worth(-400, "line", "c"),
    worth(0, "group", "g"),
    worth(0, "line", "d", 1),
  ];
  const section = { key: "assets", title: "", rows, subtotal: null };
  const shownRows = (bars: boolean) =>
    layOutStatement(section, bars).map(({ heading, lines }) => [
      heading?.key,
      lines.map(({ row: { key }, fraction, share }) => [key, fraction, share]),
    ]);
  // "c" leads although it is negative. The block of "g" keeps its heading, but its only line is
  // zero and is left out.
  expect(shownRows(true)).toEqual([
    [
      undefined,
      [
        ["c", 1, 0.8],
        ["a", 0.25, 0.2],
      ],
    ],
    ["g", []],
  ]);
  // Without bars the zero row "b" stays and the given order holds.
  expect(shownRows(false)[0]).toEqual([undefined, ["a", "b", "c"].map((key) => [key, undefined, undefined])]);
  // Only "g" and "d" are left, both at zero, so there are no blocks at all.
  expect(layOutStatement({ ...section, rows: rows.slice(3) }, true)).toEqual([]);
});

test("bars, shares and percents", () => {
  // The zero is dropped, and 300 of 400 gives a share of 0.75.
  const bars = scaleBars([0, -300, 100], (amount) => amount);
  expect(bars.map(({ amount, fraction, share }) => [amount, fraction, share])).toEqual([
    [-300, 1, 0.75],
    [100, 1 / 3, 0.25],
  ]);
  // 0.125 is 12.5 percent, which rounds up to 13.
  expect([0, 0.004, 0.125, Number.NaN].map(formatShare)).toEqual(["۰٪", "کمتر از ۱٪", "۱۳٪", "۰٪"]);
  // One decimal is kept below 10 only: 3.25 becomes 3.3, but 12.345 becomes 12. -0.04 rounds to
  // negative zero, which must not show a minus sign.
  expect([null, -12.6, 3.25, -0.04, 12.345].map(formatPercent)).toEqual([
    "—",
    "\u200E−۱۳٪",
    "۳٫۳٪",
    "۰٪",
    "۱۲٪",
  ]);
});

// A large rise is worded as a multiple, 1250 / 100 = 12.5 rounded to 13, while a large fall stays
// a percentage. Amounts may also be strings, even with Persian digits.
test.each([
  [100, 100, "برابر با دوره قبل"],
  [1200, 0, "دوره قبل صفر بود"],
  [1250, 100, "۱۳ برابر دوره قبل"],
  [-1050, 100, "۱۱۵۰٪ کمتر از دوره قبل"],
  [1005, 1000, "کمتر از ۱٪ بیشتر از دوره قبل"],
  ["۹۰", "120", "۲۵٪ کمتر از دوره قبل"],
])("%s after %s", (now, before, sentence) => {
  expect(describeDelta(moneyDelta(now, before))).toBe(sentence);
});

test("what is owed, by its age", () => {
  // The negative bucket counts as zero, so the shares are parts of 300 + 100 = 400. Buckets
  // missing from the input still appear.
  const buckets = agingBuckets({ CURRENT: 300, D31_60: -500, D90_PLUS: "100" }, [
    { key: "CURRENT", title: "به‌موقع" },
  ]);
  expect(buckets.map(({ label, amount, share }) => [label, amount, share])).toEqual([
    ["به‌موقع", 300, 0.75],
    ["۱–۳۰ روز", 0, 0],
    ["۳۱–۶۰ روز", 0, 0],
    ["۶۱–۹۰ روز", 0, 0],
    ["+۹۰ روز", 100, 0.25],
  ]);
  const party = (partyId: string, CURRENT: number) => ({
    key: partyId,
    partyId,
    displayName: "",
    itemCount: 1,
    total: 1,
    CURRENT,
  });
  // The totals are equal, so the order can only come from the bucket: 9 before 5, with the party
  // at zero left out.
  expect(
    partiesInBucket([party("a", 0), party("b", 5), party("c", 9)], "CURRENT").map(({ partyId }) => partyId),
  ).toEqual(["c", "b"]);
});

test("what returns and discounts take from the sales", () => {
  expect(toSalesReturns({ totals: { discount: "2500" } }).totals).toMatchObject({
    total: "2500",
    returnRate: null,
  });
  // The rates are percentages, not fractions: 125 / 1000 is 12.5.
  const { returnRate, discountRate } = toSalesReturns({
    totals: { returns: 125, discount: 1, grossSales: 1000 },
  }).totals;
  expect([returnRate, discountRate]).toEqual([12.5, 0.1]);
});
