import { type DateLike, toDate } from "./finance-labels";

const format = (options: Intl.DateTimeFormatOptions, locale = "fa-IR-u-ca-persian") =>
  new Intl.DateTimeFormat(locale, options);

/** "۱ دی ۱۴۰۵", on the phone's own clock; empty for no date. */
export function formatJalali(value: DateLike): string {
  const date = toDate(value);
  return date ? format({ year: "numeric", month: "short", day: "numeric" }).format(date) : "";
}

export function formatJalaliDateTime(value: DateLike): string {
  const date = toDate(value);
  if (!date) return "";
  const time = format({ hour: "2-digit", minute: "2-digit" }, "fa-IR").format(date);
  return `${formatJalali(date)} · ${time}`;
}
