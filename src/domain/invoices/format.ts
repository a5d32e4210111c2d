import { toDate } from "../dates/finance-labels";
import { formatJalaliNumeric, localDay } from "../dates/jalali";
import { convertEnglishToPersian } from "../text/digits";
import { numberToPersianWords } from "../text/words";

// Formats numbers, dates and text for printed invoices. Screens use another thousands separator.

const MINUS = "−";
const ENTITIES: Record<string, string> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "'": "&#39;",
};

export function escapeHtml(text: string | null | undefined): string {
  return (text ?? "").replace(/[&<>"']/g, (sign) => ENTITIES[sign]);
}

export function toPersianDigits(value: number | string): string {
  return convertEnglishToPersian(String(value));
}

/** Whole units with grouped thousands, without the currency. */
export function formatMoneyFa(amount: number): string {
  const rounded = Math.round(amount);
  const digits = String(Math.abs(rounded)).replace(/\B(?=(\d{3})+$)/g, ",");
  return (rounded < 0 ? MINUS : "") + toPersianDigits(digits);
}

/** At most three decimals, without grouping. */
export function formatQuantityFa(quantity: number): string {
  const rounded = Number.isInteger(quantity) ? quantity : Math.round(quantity * 1000) / 1000;
  return toPersianDigits(String(rounded).replace(".", "٫"));
}

/** "۱۴۰۳/۰۱/۰۵", in the local time zone. Empty if the date is missing or invalid. */
export function formatJalaliDate(value: Date | string | null | undefined): string {
  const date = toDate(value);
  return date ? formatJalaliNumeric(localDay(date)) : "";
}

export function formatInvoiceNumber(prefix: string, number: number): string {
  return `${prefix}${number}`;
}

/** The whole part of an amount in words, without its sign. */
export function amountToPersianWords(amount: number): string {
  return numberToPersianWords(Math.floor(Math.abs(amount)));
}
