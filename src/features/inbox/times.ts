/*
 * Turns inbox timestamps into Persian text for lists, day separators and moments in the future,
 * and into a key for grouping by day. The functions parse their input with `toDate` and return an
 * empty string when it yields no date. Distances are counted between local calendar days, not in
 * spans of 24 hours.
 */
import { type DateLike, toDate } from "@/domain/dates/finance-labels";
import { formatClock, formatJalali } from "@/domain/dates/format-jalali";
import { daysBetween, localDay, WEEKDAY_NAMES, weekdayIndex } from "@/domain/dates/jalali";

/** Dates at least this old are shown with their year. */
const YEARLESS_DAYS = 300;

/**
 * Positive when `to` falls on the later day: from 23:50 to 00:10 the next day is 1, although only
 * 20 minutes pass.
 */
const daysFrom = (from: DateLike, to: DateLike) => daysBetween(localDay(toDate(from)), localDay(toDate(to)));
const weekdayOf = (date: Date) => WEEKDAY_NAMES[weekdayIndex(localDay(date))];
const dateAt = (date: Date, days: number) => formatJalali(date, { withYear: days >= YEARLESS_DAYS });

/** A key for grouping a thread by day; never shown. */
export function dayKey(time: DateLike): string {
  const date = toDate(time);
  return date ? localDay(date) : "";
}

export function formatListTime(time: DateLike, now: DateLike = new Date()): string {
  const date = toDate(time);
  if (!date) return "";
  const days = daysFrom(date, now);
  // A time later than `now` gives a negative count, so it also shows just the clock.
  if (days <= 0) return formatClock(date);
  if (days === 1) return "دیروز";
  // A weekday name is clear only up to 6 days back; day 7 has the same weekday as today.
  return days < 7 ? weekdayOf(date) : dateAt(date, days);
}

/** Formats a time in the future, such as when a link expires. */
export function formatAhead(time: DateLike, now: DateLike = new Date()): string {
  const date = toDate(time);
  if (!date) return "";
  const days = daysFrom(now, date);
  const day = days <= 0 ? "امروز" : days === 1 ? "فردا" : formatJalali(date, { withYear: false });
  return `${day} ${formatClock(date)}`;
}

export function formatDayLabel(time: DateLike, now: DateLike = new Date()): string {
  const date = toDate(time);
  if (!date) return "";
  const days = daysFrom(date, now);
  if (days <= 0) return "امروز";
  if (days === 1) return "دیروز";
  return days >= YEARLESS_DAYS ? dateAt(date, days) : `${weekdayOf(date)}، ${dateAt(date, days)}`;
}
