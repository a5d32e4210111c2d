import { type DateLike, toDate, toPersianNumber } from "./finance-labels";
import { formatJalaliDay, localDay, TEHRAN_OFFSET_MS } from "./jalali";

// All functions use the phone's time zone, except for `formatTehranClock`. They do not use the phone's own formatter,
// as it may omit the leading zero of the hour.

/** For example "۱ دی ۱۴۰۵"; empty if there is no valid date. */
export function formatJalali(value: DateLike, options?: { withYear?: boolean }): string {
  const date = toDate(value);
  return date ? formatJalaliDay(localDay(date), options) : "";
}

/** For example "۰۱:۰۱"; empty if there is no valid date. */
export function formatClock(value: DateLike): string {
  const date = toDate(value);
  const twoDigits = (part: number) => String(part).padStart(2, "0");
  return date ? toPersianNumber(`${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`) : "";
}

export function formatTehranClock(value: DateLike): string {
  const date = toDate(value);
  return date ? toPersianNumber(new Date(date.getTime() + TEHRAN_OFFSET_MS).toISOString().slice(11, 16)) : "";
}

export function formatJalaliDateTime(value: DateLike): string {
  return toDate(value) ? `${formatJalali(value)} · ${formatClock(value)}` : "";
}
