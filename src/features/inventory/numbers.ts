import { formatJalali, formatJalaliDateTime } from "@/domain/dates/format-jalali";
import { faNumber, PLUS } from "@/domain/text/fa-number";

/** Formats a number with its plus or minus sign, which stays on the left even inside Persian text. */
export const signedNumber = (number: number) => (number > 0 ? PLUS : "") + faNumber(number);

export const NONE = "—";

/** The current stock as text, with a dash if it is unknown. */
export const stockText = (quantity: number | null | undefined) =>
  `موجودی فعلی: ${quantity === null || quantity === undefined ? NONE : faNumber(quantity)}`;

/** Formats a date, or returns a dash if there is none. A date without a time of day counts as midnight UTC. */
export function dayText(value: string | null | undefined): string {
  return formatJalali(value) || NONE;
}

/** Formats the date of a stock document. It is a calendar day, which must be the same in every time zone. */
export function businessDayText(value: string | null | undefined): string {
  return dayText(isBusinessDay(value) ? `${value}T00:00:00` : value);
}

export const isBusinessDay = (value: string | null | undefined): value is string =>
  /^\d{4}-\d{2}-\d{2}$/.test(value ?? "");

export function momentText(value: string | null | undefined): string {
  return formatJalaliDateTime(value) || NONE;
}
