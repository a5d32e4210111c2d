import { dueLabel, dueTone, formatJalaliLabel, formatJalaliShort, toDate } from "./finance-labels";
import { formatClock, formatJalali, formatJalaliDateTime, formatTehranClock } from "./format-jalali";
import {
  addDays,
  addJalaliMonths,
  dayLabel,
  daysBetween,
  endOfWeek,
  gregorianToJalali,
  isIsoDay,
  isLeapJalaliYear,
  isoToJalali,
  jalaliMonthGrid,
  jalaliToGregorian,
  jalaliToIso,
  startOfWeek,
  tehranDayOf,
  weekdayIndex,
} from "./jalali";
import {
  dateRangeChipLabel,
  decodeDateRange,
  describeDateRange,
  encodeDateRange,
  previousPeriod,
  resolveDateRange,
} from "./ranges";

test("the business day changes at midnight in Tehran, without daylight saving", () => {
  expect(tehranDayOf("2024-03-19T20:29:59Z")).toBe("2024-03-19");
  expect(tehranDayOf("2024-03-19T20:30:00Z")).toBe("2024-03-20");
  expect(tehranDayOf("2021-06-01T20:00:00Z")).toBe("2021-06-01");
  expect(tehranDayOf("2024-03-19")).toBe("2024-03-19");
});

test.each([
  ["2024-03-19", 1402, 12, 29],
  ["2024-03-20", 1403, 1, 1],
  ["2025-03-20", 1403, 12, 30],
  ["2025-03-21", 1404, 1, 1],
  ["2024-01-01", 1402, 10, 11],
  ["1979-02-11", 1357, 11, 22],
])("%s is %i/%i/%i", (iso, jy, jm, jd) => {
  expect(isoToJalali(iso)).toEqual({ jy, jm, jd });
  expect(jalaliToIso(jy, jm, jd)).toBe(iso);
});

test("every day of sixty years goes to the Jalali calendar and back, in order", () => {
  let previous = 0;
  for (let day = "1990-01-01"; day < "2050-01-01"; day = addDays(day, 1)) {
    const { jy, jm, jd } = isoToJalali(day);
    const order = jy * 10_000 + jm * 100 + jd;
    if (order <= previous || jalaliToIso(jy, jm, jd) !== day) throw new Error(`wrong at ${day}`);
    previous = order;
  }
  expect([1395, 1399, 1403, 1404, 1408, 1412].map(isLeapJalaliYear)).toEqual([
    true,
    true,
    true,
    false,
    true,
    true,
  ]);
});

test("years outside the calendar are refused", () => {
  expect(jalaliToGregorian(3177, 12, 29)).toEqual({ gy: 3799, gm: 3, gd: 19 });
  expect(() => gregorianToJalali(3799, 1, 1)).toThrow(new RangeError("Invalid Jalali year 3178"));
  expect(() => addDays("1403/01/01", 1)).toThrow("Not an ISO day: 1403/01/01");
});

test("days, weeks and months", () => {
  expect(
    ["2024-02-29", "2024-2-3", " 2024-02-03", "2024-02-30", "2023-13-01", 20240203].map(isIsoDay),
  ).toEqual([true, false, false, false, false, false]);
  expect(addDays("2024-03-01", -1)).toBe("2024-02-29");
  expect(daysBetween("2024-03-20", "2024-03-19")).toBe(-1);
  expect([weekdayIndex("2024-03-16"), weekdayIndex("2024-03-22")]).toEqual([0, 6]);
  expect([startOfWeek("2024-03-16"), endOfWeek("2024-03-22")]).toEqual(["2024-03-16", "2024-03-22"]);
  expect(addJalaliMonths({ jy: 1403, jm: 1 }, -2)).toEqual({ jy: 1402, jm: 11 });
  expect(addJalaliMonths({ jy: 1403, jm: 12 }, 1)).toEqual({ jy: 1404, jm: 1 });
});

test("the grid of a month that begins on a Friday", () => {
  const grid = jalaliMonthGrid({ jy: 1403, jm: 4 });
  expect(grid).toHaveLength(6);
  expect(grid[0]).toEqual([null, null, null, null, null, null, { iso: "2024-06-21", jd: 1, weekday: 6 }]);
  expect(grid[5]).toEqual([
    { iso: "2024-07-20", jd: 30, weekday: 0 },
    { iso: "2024-07-21", jd: 31, weekday: 1 },
    null,
    null,
    null,
    null,
    null,
  ]);
});

test("labels of dates in records, readable or not", () => {
  expect(formatJalaliLabel("2024-03-24T10:00:00Z")).toBe("۵ فروردین ۱۴۰۳");
  expect(formatJalaliLabel("2024-03-24T10:00:00Z", { withYear: false })).toBe("۵ فروردین");
  expect(formatJalaliShort("2024-03-24T20:30:00Z")).toBe("۱۴۰۳/۰۱/۰۶");
  // Some phones accept month 13 and 30 February, and read them as dates in the following month.
  const unreadable = [null, "", 0, "soon", new Date(Number.NaN), "2024-13-05", "2024-02-30T10:00:00Z"];
  expect(unreadable.map(toDate)).toEqual(unreadable.map(() => undefined));
  expect(formatJalali("0001-01-01T00:00:00Z")).toBe("");
  expect(formatJalaliLabel("soon")).toBe("");
});

test("the hour keeps its zero", () => {
  expect(formatClock(new Date(2024, 2, 24, 1, 1))).toBe("۰۱:۰۱");
  expect(formatTehranClock("2024-03-24T21:31:00Z")).toBe("۰۱:۰۱");
  expect(formatJalaliDateTime(new Date(2024, 2, 24, 1, 1))).toBe("۵ فروردین ۱۴۰۳ · ۰۱:۰۱");
  expect([formatClock(null), formatJalaliDateTime("soon")]).toEqual(["", ""]);
});

test.each([
  ["2024-03-20", "امروز"],
  ["2024-03-19", "دیروز"],
  ["2024-03-18", "۲۸ اسفند ۱۴۰۲"],
  ["2024-03-21", "۲ فروردین"],
])("on the first day of a year a list calls %s %s", (day, label) => {
  expect(dayLabel(day, "2024-03-20")).toBe(label);
});

test("how far a due day lies", () => {
  expect([-1, 0, 3, 4, Number.NaN].map((days) => dueTone(days))).toEqual([
    "overdue",
    "today",
    "soon",
    "later",
    "later",
  ]);
  expect([dueTone(4, 7), dueTone(1, 0)]).toEqual(["soon", "later"]);
  expect([1.9, -0.5, 2, -2, -1, Number.POSITIVE_INFINITY].map(dueLabel)).toEqual([
    "فردا",
    "امروز",
    "۲ روز دیگر",
    "۲ روز گذشته",
    "دیروز",
    "",
  ]);
});

const nowruz = { today: "2024-03-20" };

test.each([
  ["thisWeek", "2024-03-16", "2024-03-16", "2024-03-22"],
  ["thisWeek", "2024-03-22", "2024-03-16", "2024-03-22"],
  ["lastWeek", "2024-03-20", "2024-03-09", "2024-03-15"],
  ["thisMonth", "2024-03-20", "2024-03-20", "2024-04-19"],
  ["lastMonth", "2024-03-20", "2024-02-20", "2024-03-19"],
  ["thisMonth", "2025-11-01", "2025-10-23", "2025-11-21"],
  ["last3Months", "2024-03-29", "2024-01-21", "2024-03-29"],
  ["fiscalYear", "2024-03-20", "2024-03-20", "2025-03-20"],
] as const)("%s on %s", (preset, today, from, to) => {
  expect(resolveDateRange(preset, { today })).toEqual({ preset, from, to });
});

test("a range survives its route parameter, a broken parameter gives the fallback", () => {
  expect(decodeDateRange("2024-03-25_2024-03-20")).toEqual({
    preset: "custom",
    from: "2024-03-20",
    to: "2024-03-25",
  });
  for (const text of ["2024-03-20_", "_2024-03-25", "yesterday", "all"])
    expect(encodeDateRange(decodeDateRange(text))).toBe(text);
  for (const text of ["custom", "", undefined, "foo_bar", "toString", "2024-02-30_2024-02-31"])
    expect(decodeDateRange(text, nowruz, "today").preset).toBe("today");
  const fiscalYear = { from: "2024-01-01", to: "2024-12-31" };
  expect(decodeDateRange("fiscalYear", { fiscalYear })).toEqual({ preset: "fiscalYear", ...fiscalYear });
});

test.each([
  [undefined, undefined, "همه تاریخ\u200cها", undefined],
  ["2024-03-24", undefined, "از ۵ فروردین ۱۴۰۳", undefined],
  ["2024-03-24", "2024-03-24", "۵ فروردین ۱۴۰۳", ["2024-03-23", "2024-03-23"]],
  ["2024-03-20", "2025-03-20", "سال ۱۴۰۳", ["2023-03-21", "2024-03-19"]],
  ["2024-03-20", "2024-04-19", "فروردین ۱۴۰۳", ["2024-02-20", "2024-03-19"]],
  ["2024-09-22", "2024-11-20", "۱ مهر تا ۳۰ آبان", ["2024-07-22", "2024-09-21"]],
  ["2024-09-22", "2024-11-05", "۱ مهر تا ۱۵ آبان", ["2024-08-08", "2024-09-21"]],
  ["2023-09-25", "2023-10-07", "۳ تا ۱۵ مهر ۱۴۰۲", ["2023-09-12", "2023-09-24"]],
  ["2024-03-10", "2024-03-24", "۲۰ اسفند ۱۴۰۲ تا ۵ فروردین ۱۴۰۳", ["2024-02-24", "2024-03-09"]],
] as const)("%s to %s reads %s", (from, to, text, before) => {
  expect(describeDateRange({ from, to }, nowruz)).toBe(text);
  expect(dateRangeChipLabel({ preset: "custom", from, to }, nowruz)).toBe(text);
  expect(previousPeriod({ from, to })).toEqual(
    before && { preset: "custom", from: before[0], to: before[1] },
  );
});
