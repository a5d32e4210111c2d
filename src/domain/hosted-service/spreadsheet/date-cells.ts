/*
 * Reads a date cell in either calendar and returns the day in both, and separately finds the
 * Jalali day of an instant. parseJalaliDate sorts cells by type, splits text into three numbers
 * and passes them to fromJalali or fromGregorian, depending on the year. Those two check the day
 * and convert it; they get the original cell only to quote it in messages.
 */
import { gregorianToJalali, jalaliMonthLength, jalaliToGregorian } from "@/domain/dates/jalali-arithmetic";
import {
  type CellValue,
  faDigits,
  found,
  isEmptyCell,
  normalizePersianText,
  type Parsed,
  quote,
  refused,
} from "@/domain/spreadsheet/cell-text";
import { toLatinDigits } from "@/domain/text/digits";

/** The same day in both calendars, in Latin digits: Gregorian with "-", Jalali with "/". */
export type DateCell = { iso: string; jalali: string };

/** Day 0 of the serial numbers that spreadsheets use for dates. */
const SERIAL_START = Date.UTC(1899, 11, 30);
/**
 * The upper bound keeps compact dates apart from serial numbers: 14030105 is far above it and is
 * read as digits of a date.
 */
const SERIALS = { from: 20_000, to: 80_000 };
const DAY_MS = 86_400_000;
const TIME_OF_DAY = /[\sT]+\d{1,2}:\d{2}(:\d{2}(\.\d+)?)?\s*(Z|[+-]\d{2}:?\d{2}|am|pm)?$/i;
const COMPACT = /^(\d{4})(\d{2})(\d{2})$/;
const SEPARATORS = /[/\-.،,٫٬]+/;
const JALALI_YEARS = { from: 1300, to: 1500 };
/**
 * Smaller years are taken as Jalali, so 1600 is refused there for lying outside 1300 to 1500.
 */
const FIRST_GREGORIAN_YEAR = 1700;
/** The Gregorian years that can be converted to Jalali dates. */
const CONVERTIBLE_YEARS = { from: 560, to: 3798 };

const isIn = (value: number, { from, to }: { from: number; to: number }) => value >= from && value <= to;
const two = (value: number) => String(value).padStart(2, "0");

export function parseJalaliDate(cell: CellValue): Parsed<DateCell> {
  if (isEmptyCell(cell)) return found<DateCell>(null);
  if (cell instanceof Date) {
    if (Number.isNaN(cell.getTime())) return refused("تاریخ معتبر نیست.");
    // Uses the local calendar day of the Date, so the result depends on the time zone of the
    // process.
    return fromGregorian(cell.getFullYear(), cell.getMonth() + 1, cell.getDate(), cell);
  }
  if (typeof cell === "boolean") return refused(`تاریخ ${quote(cell)} معتبر نیست.`);
  if (typeof cell === "number" && Number.isInteger(cell) && isIn(cell, SERIALS)) {
    // Serial numbers are counted and read in UTC, so no zone or clock change can shift the day:
    // 45375 gives 2024-03-24.
    const day = new Date(SERIAL_START + cell * DAY_MS);
    return fromGregorian(day.getUTCFullYear(), day.getUTCMonth() + 1, day.getUTCDate(), cell);
  }
  const text = toLatinDigits(normalizePersianText(String(cell)))
    .replace(TIME_OF_DAY, "")
    .replace(/\s/g, "");
  // Dropping empty pieces forgives a separator at either end, so "1403/1/5/" still has three
  // parts.
  const pieces = COMPACT.exec(text)?.slice(1) ?? text.split(SEPARATORS).filter(Boolean);
  if (pieces.length !== 3 || !pieces.every((piece) => /^\d+$/.test(piece))) {
    return refused(`تاریخ ${quote(cell)} معتبر نیست؛ مثل ۱۴۰۵/۰۷/۲۱ بنویسید.`);
  }
  // "5/1/1403" has a short first piece and a last piece of four digits, so it is reversed to 1403,
  // 1, 5. The order month, day, year is not recognised.
  const isDayFirst = pieces[0].length <= 2 && pieces[2].length === 4;
  const [year, month, day] = (isDayFirst ? pieces.reverse() : pieces).map(Number);
  return year >= FIRST_GREGORIAN_YEAR
    ? fromGregorian(year, month, day, cell)
    : fromJalali(year, month, day, cell);
}

function fromJalali(year: number, month: number, day: number, cell: CellValue): Parsed<DateCell> {
  if (!isIn(year, JALALI_YEARS)) {
    return refused(`سال ${quote(cell)} معتبر نیست؛ تاریخ را شمسی بنویسید، مثل ۱۴۰۵/۰۷/۲۱.`);
  }
  if (!isIn(month, { from: 1, to: 12 })) return refused(`ماه تاریخ ${quote(cell)} معتبر نیست.`);
  // The month has to be checked before this, since the length is looked up by it. For 1404/12 it
  // is 29, so day 30 is refused.
  const days = jalaliMonthLength(year, month);
  if (!isIn(day, { from: 1, to: days })) {
    return refused(`روز تاریخ ${quote(cell)} معتبر نیست؛ این ماه ${faDigits(days)} روز دارد.`);
  }
  const { gy, gm, gd } = jalaliToGregorian(year, month, day);
  return found(dateCell([gy, gm, gd], [year, month, day]));
}

function fromGregorian(year: number, month: number, day: number, cell: CellValue): Parsed<DateCell> {
  const date = new Date(Date.UTC(year, month - 1, day));
  // `Date.UTC` rolls impossible days over instead of failing: 2023-02-29 becomes 1 March, and the
  // changed month gives it away.
  const isReal = date.getUTCMonth() === month - 1 && date.getUTCDate() === day;
  if (!isReal || !isIn(year, CONVERTIBLE_YEARS)) return refused(`تاریخ ${quote(cell)} معتبر نیست.`);
  const { jy, jm, jd } = gregorianToJalali(year, month, day);
  return found(dateCell([year, month, day], [jy, jm, jd]));
}

type Day = [year: number, month: number, day: number];

const dateCell = ([gy, gm, gd]: Day, [jy, jm, jd]: Day): DateCell => ({
  iso: `${gy}-${two(gm)}-${two(gd)}`,
  jalali: `${jy}/${two(jm)}/${two(jd)}`,
});

/**
 * Keeps one formatter for each time zone, because creating one is far slower than using it.
 */
const formatters = new Map<string, Intl.DateTimeFormat>();

/** Returns the Jalali date of an instant in a time zone, taking daylight saving time into account. */
export function jalaliDayOf(instant: Date | number, timeZone = "Asia/Tehran"): string {
  let formatter = formatters.get(timeZone);
  if (!formatter) {
    formatter = new Intl.DateTimeFormat("en-u-ca-persian-nu-latn", {
      timeZone,
      year: "numeric",
      month: "2-digit",
      day: "2-digit",
    });
    formatters.set(timeZone, formatter);
  }
  // The separators all land under the key `literal` and are ignored. The year is stripped to its
  // digits in case the formatter adds other signs to it.
  const parts = Object.fromEntries(formatter.formatToParts(instant).map(({ type, value }) => [type, value]));
  return [parts.year.replace(/\D/g, ""), parts.month, parts.day].join("/");
}
