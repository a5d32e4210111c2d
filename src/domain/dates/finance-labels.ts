import { convertEnglishToPersian } from "../text/digits";
import {
  formatJalaliDay,
  formatJalaliNumeric,
  type Instant,
  type IsoDay,
  isIsoDay,
  tehranDayOf,
} from "./jalali";

export type DueTone = "overdue" | "today" | "soon" | "later";
/** The values that a record may have in a date field. */
export type DateLike = Instant | false | null | undefined;

/** Converts the digits to Persian ones. Returns "—" for null or undefined. */
export function toPersianNumber(value: unknown): string {
  return convertEnglishToPersian(String(value ?? "—"));
}

/** Dates before this year mean "no date", as the service may send 0001-01-01, which the Jalali calendar cannot show. */
const FIRST_YEAR = 700;
const DAY = /^[0-9]{4}-[0-9]{2}-[0-9]{2}/;

export function toDate(value: DateLike): Date | undefined {
  if (!value) return undefined;
  // Check the day first, because some phones read month 13 or 30 February as a date in the following month.
  const day = typeof value === "string" ? DAY.exec(value) : null;
  if (day && !isIsoDay(day[0])) return undefined;
  const date = value instanceof Date ? value : new Date(value);
  return date.getFullYear() >= FIRST_YEAR ? date : undefined;
}

export function toIsoDay(date: Date): IsoDay {
  if (Number.isNaN(date.getTime())) throw new RangeError("Invalid time value");
  return tehranDayOf(date);
}

export function formatJalaliLabel(value: DateLike, options?: { withYear?: boolean }): string {
  const date = toDate(value);
  return date ? formatJalaliDay(toIsoDay(date), options) : "";
}

export function formatJalaliShort(value: DateLike): string {
  const date = toDate(value);
  return date ? formatJalaliNumeric(toIsoDay(date)) : "";
}

/** `days` is the number of days from today to the due date, negative if that has passed. */
export function dueTone(days: number, soonWithin = 3): DueTone {
  if (days < 0) return "overdue";
  if (days === 0) return "today";
  return days <= soonWithin ? "soon" : "later";
}

export function dueLabel(days: number): string {
  if (!Number.isFinite(days)) return "";
  const whole = Math.trunc(days);
  if (whole === 0) return "امروز";
  if (whole === 1) return "فردا";
  if (whole === -1) return "دیروز";
  return `${toPersianNumber(Math.abs(whole))} ${whole > 0 ? "روز دیگر" : "روز گذشته"}`;
}
