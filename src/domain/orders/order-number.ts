import { convertEnglishNumberToArabic, convertEnglishToPersian, toLatinDigits } from "../text/digits";
import { plainMobile } from "../text/pasted";

/** The form in which an order number is searched and copied. */
export function normalizeOrderNumber(number: string): string {
  return toLatinDigits(number.trim().replace(/^#\s*/, ""));
}

/** What orders, invoices and people are searched by: a number or mobile, as it is kept, or a name as it was typed. */
export function searchTextOf(text: string): string {
  const number = normalizeOrderNumber(text);
  return /[آ-ی]/.test(number) ? text.trim() : plainMobile(number);
}

export function formatOrderNumber(number: string | null | undefined, locale = "en"): string {
  if (!number?.trim()) return "—";
  const normalized = normalizeOrderNumber(number);
  const language = locale.toLowerCase().split(/[-_]/)[0];
  if (language === "fa") return convertEnglishToPersian(normalized);
  return language === "ar" ? convertEnglishNumberToArabic(normalized) : normalized;
}
