import { formatJalali, formatJalaliDateTime } from "@/domain/dates/format-jalali";
import { faNumber, PLUS } from "@/domain/text/fa-number";

/** With its sign in front, also inside Persian text. */
export const signedNumber = (number: number) => (number > 0 ? PLUS : "") + faNumber(number);

export const NONE = "—";

/** A line's quantity of stock, where there is a figure. */
export const stockText = (quantity: number | null | undefined) =>
  `موجودی فعلی: ${quantity === null || quantity === undefined ? NONE : faNumber(quantity)}`;

/** A day as a list shows it; a text without a time of day counts as midnight UTC. */
export function dayText(value: string | null | undefined): string {
  return formatJalali(value) || NONE;
}

/** The day of a stock document is one of the shop's calendar: no time zone moves it. */
export function businessDayText(value: string | null | undefined): string {
  return dayText(isBusinessDay(value) ? `${value}T00:00:00` : value);
}

export const isBusinessDay = (value: string | null | undefined): value is string =>
  /^\d{4}-\d{2}-\d{2}$/.test(value ?? "");

export function momentText(value: string | null | undefined): string {
  return formatJalaliDateTime(value) || NONE;
}
