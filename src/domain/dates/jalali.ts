/*
 * Does calendar arithmetic on days held as Gregorian text and turns them into Jalali dates, month
 * grids and Persian labels. An instant is first reduced to a day, by Tehran's offset or in the
 * phone's zone; from then on the functions pass `IsoDay` strings around. Day steps, week starts
 * and distances go through UTC midnights, so the phone's time zone cannot shift them. Reading
 * malformed text throws, so outside input needs `isIsoDay` first.
 */
import { convertEnglishToPersian } from "../text/digits";
import {
  gregorianToJalali,
  type JalaliDate,
  jalaliMonthLength,
  jalaliToGregorian,
} from "./jalali-arithmetic";

export {
  type GregorianDate,
  gregorianToJalali,
  isLeapJalaliYear,
  type JalaliDate,
  jalaliMonthLength,
  jalaliToGregorian,
} from "./jalali-arithmetic";

/** "YYYY-MM-DD" of the Gregorian calendar; sorts in calendar order as text. */
export type IsoDay = string;
export type Instant = Date | number | string;
export type JalaliMonth = Pick<JalaliDate, "jy" | "jm">;

export interface JalaliGridDay {
  iso: IsoDay;
  jd: number;
  weekday: number;
}

const DAY_MS = 86_400_000;
/** Tehran has been at UTC+3:30 all year since September 2022. Daylight saving time before that is ignored. */
export const TEHRAN_OFFSET_MS = 12_600_000;

export const JALALI_MONTH_NAMES: readonly string[] = [
  "فروردین",
  "اردیبهشت",
  "خرداد",
  "تیر",
  "مرداد",
  "شهریور",
  "مهر",
  "آبان",
  "آذر",
  "دی",
  "بهمن",
  "اسفند",
];
/** Both weekday tables begin with Saturday. */
export const WEEKDAY_HEADERS: readonly string[] = ["ش", "ی", "د", "س", "چ", "پ", "ج"];
export const WEEKDAY_NAMES: readonly string[] = [
  "شنبه",
  "یکشنبه",
  "دوشنبه",
  "سه\u200cشنبه",
  "چهارشنبه",
  "پنجشنبه",
  "جمعه",
];

function isoDay(year: number, month: number, day: number): IsoDay {
  const pad = (value: number, length: number) => String(value).padStart(length, "0");
  return `${pad(year, 4)}-${pad(month, 2)}-${pad(day, 2)}`;
}

function readIsoDay(iso: IsoDay): [year: number, month: number, day: number] {
  const match = /^([0-9]{4})-([0-9]{2})-([0-9]{2})$/.exec(iso);
  if (!match) throw new Error(`Not an ISO day: ${iso}`);
  return [Number(match[1]), Number(match[2]), Number(match[3])];
}

/** Does not use `Date.UTC`, which reads the years 0 to 99 as 1900 to 1999. */
function utcMidnight(iso: IsoDay): number {
  const [year, month, day] = readIsoDay(iso);
  // An impossible day rolls over, so 2023-02-30 becomes 2 March. `isIsoDay` depends on that.
  return new Date(0).setUTCFullYear(year, month - 1, day);
}

function utcDayOf(time: number): IsoDay {
  const date = new Date(time);
  return isoDay(date.getUTCFullYear(), date.getUTCMonth() + 1, date.getUTCDate());
}

export function tehranDayOf(instant: Instant): IsoDay {
  // Adds the offset and then reads the UTC fields: 21:00 UTC on 2024-03-19 becomes 00:30 on
  // 2024-03-20, which is the day in Tehran.
  return utcDayOf(new Date(instant).getTime() + TEHRAN_OFFSET_MS);
}

/** The day in the phone's time zone. */
export function localDay(date: Date = new Date()): IsoDay {
  return isoDay(date.getFullYear(), date.getMonth() + 1, date.getDate());
}

export function todayIso(now: Instant = Date.now()): IsoDay {
  return tehranDayOf(now);
}

export function todayJalali(now: Instant = Date.now()): JalaliDate {
  return isoToJalali(tehranDayOf(now));
}

/**
 * The shape is tested first because `utcMidnight` throws on other text. The round trip then
 * rejects impossible days, as 2023-02-30 comes back as 2023-03-02.
 */
export function isIsoDay(value: unknown): value is IsoDay {
  return (
    typeof value === "string" &&
    /^[0-9]{4}-[0-9]{2}-[0-9]{2}$/.test(value) &&
    utcDayOf(utcMidnight(value)) === value
  );
}

export function isoToJalali(iso: IsoDay): JalaliDate {
  return gregorianToJalali(...readIsoDay(iso));
}

/**
 * The day is not checked against the month length: day 32 of month 1 gives the first day of month
 * 2.
 */
export function jalaliToIso(jy: number, jm: number, jd: number): IsoDay {
  const { gy, gm, gd } = jalaliToGregorian(jy, jm, jd);
  return isoDay(gy, gm, gd);
}

export function addDays(iso: IsoDay, days: number): IsoDay {
  return utcDayOf(utcMidnight(iso) + days * DAY_MS);
}

/**
 * Signed, and exclusive of one end: equal days give 0, and a `to` before `from` gives a negative
 * number.
 */
export function daysBetween(from: IsoDay, to: IsoDay): number {
  const end = utcMidnight(to);
  return Math.round((end - utcMidnight(from)) / DAY_MS);
}

/** 0 is Saturday, 6 Friday. */
export function weekdayIndex(iso: IsoDay): number {
  // `getUTCDay` counts from Sunday, so Saturday's 6 becomes (6 + 1) % 7 = 0 and Friday's 5 becomes
  // 6.
  return (new Date(utcMidnight(iso)).getUTCDay() + 1) % 7;
}

export function startOfWeek(iso: IsoDay): IsoDay {
  return addDays(iso, -weekdayIndex(iso));
}

export function endOfWeek(iso: IsoDay): IsoDay {
  return addDays(startOfWeek(iso), 6);
}

export function addJalaliMonths({ jy, jm }: JalaliMonth, months: number): JalaliMonth {
  // Counts months from zero, so a step across a year needs no special case: 1403/1 minus one month
  // is 16835, which gives year 1402 and month 16835 - 16824 + 1 = 12. `Math.floor` keeps the month
  // within 1 to 12 for negative totals too.
  const total = jy * 12 + (jm - 1) + months;
  const year = Math.floor(total / 12);
  return { jy: year, jm: total - year * 12 + 1 };
}

export function jalaliMonthBounds({ jy, jm }: JalaliMonth): { from: IsoDay; to: IsoDay } {
  return { from: jalaliToIso(jy, jm, 1), to: jalaliToIso(jy, jm, jalaliMonthLength(jy, jm)) };
}

export function startOfJalaliMonth(iso: IsoDay): IsoDay {
  return jalaliMonthBounds(isoToJalali(iso)).from;
}

export function endOfJalaliMonth(iso: IsoDay): IsoDay {
  return jalaliMonthBounds(isoToJalali(iso)).to;
}

/**
 * Text order equals calendar order because `isoDay` pads each part to a fixed width.
 */
export function orderDays(a: IsoDay, b: IsoDay): [IsoDay, IsoDay] {
  return a <= b ? [a, b] : [b, a];
}

export function jalaliMonthName(jm: number): string {
  return JALALI_MONTH_NAMES[jm - 1] ?? "";
}

export function jalaliMonthLabel({ jy, jm }: JalaliMonth): string {
  return `${jalaliMonthName(jm)} ${convertEnglishToPersian(String(jy))}`;
}

/** For example "۵ فروردین ۱۴۰۳". */
export function formatJalaliDay(iso: IsoDay, { withYear = true }: { withYear?: boolean } = {}): string {
  const { jy, jm, jd } = isoToJalali(iso);
  return convertEnglishToPersian(`${jd} ${jalaliMonthName(jm)}${withYear ? ` ${jy}` : ""}`);
}

/** How a day is shown in lists: "امروز", "دیروز", "۵ فروردین" and, in another year, "۵ فروردین ۱۴۰۳". */
export function dayLabel(day: IsoDay, today: IsoDay = todayIso()): string {
  if (day === today) return "امروز";
  if (day === addDays(today, -1)) return "دیروز";
  return formatJalaliDay(day, { withYear: isoToJalali(day).jy !== isoToJalali(today).jy });
}

/** For example "۱۴۰۳/۰۱/۰۵". */
export function formatJalaliNumeric(iso: IsoDay): string {
  const { jy, jm, jd } = isoToJalali(iso);
  const twoDigits = (value: number) => String(value).padStart(2, "0");
  return convertEnglishToPersian(`${jy}/${twoDigits(jm)}/${twoDigits(jd)}`);
}

/** The weeks of a month, Saturday first; null where a week reaches beyond the month. */
export function jalaliMonthGrid({ jy, jm }: JalaliMonth): (JalaliGridDay | null)[][] {
  const first = jalaliToIso(jy, jm, 1);
  // For 1403/1, which starts on a Wednesday, `lead` is 4 and `length` 31, so 35 cells fill exactly
  // five weeks.
  const lead = weekdayIndex(first);
  const length = jalaliMonthLength(jy, jm);
  return Array.from({ length: Math.ceil((lead + length) / 7) }, (_, week) =>
    Array.from({ length: 7 }, (_, weekday) => {
      // Offset 0 is the first of the month. Negative offsets are the `lead` cells before it; those
      // from `length` on follow the last day.
      const offset = week * 7 + weekday - lead;
      if (offset < 0 || offset >= length) return null;
      return { iso: addDays(first, offset), jd: offset + 1, weekday };
    }),
  );
}
