import { isolateLtr } from "@/domain/text/persian";

const numberFormat = new Intl.NumberFormat("fa-IR", { maximumFractionDigits: 3 });
const dayFormat = new Intl.DateTimeFormat("fa-IR", { year: "numeric", month: "short", day: "numeric" });

export const faNumber = (number: number) => numberFormat.format(number);

/** With its sign in front, also inside Persian text. */
export const signedNumber = (number: number) =>
  number > 0 ? isolateLtr(`+${faNumber(number)}`) : faNumber(number);

export const NONE = "—";

/** A line's quantity of stock, where there is a figure. */
export const stockText = (quantity: number | null | undefined) =>
  `موجودی فعلی: ${quantity === null || quantity === undefined ? NONE : faNumber(quantity)}`;

/** A day as a list shows it; a text without a time of day counts as midnight UTC. */
export function dayText(value: string | null | undefined): string {
  const moment = value ? new Date(value) : null;
  return moment && !Number.isNaN(moment.getTime()) ? dayFormat.format(moment) : NONE;
}

/** The day of a stock document is one of the shop's calendar: no time zone moves it. */
export function businessDayText(value: string | null | undefined): string {
  return dayText(isBusinessDay(value) ? `${value}T00:00:00` : value);
}

export const isBusinessDay = (value: string | null | undefined): value is string =>
  /^\d{4}-\d{2}-\d{2}$/.test(value ?? "");

export function momentText(value: string | null | undefined): string {
  const moment = value ? new Date(value) : null;
  return moment && !Number.isNaN(moment.getTime()) ? moment.toLocaleString("fa-IR") : NONE;
}
