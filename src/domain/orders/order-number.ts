import { convertEnglishNumberToArabic, convertEnglishToPersian, toLatinDigits } from "../text/digits";
import { plainMobile } from "../text/pasted";

/** Returns an order number in the form used for searching and copying: Latin digits, without the leading "#". */
export function normalizeOrderNumber(number: string): string {
  return toLatinDigits(number.trim().replace(/^#\s*/, ""));
}

/** Returns the text to send for a search: order and mobile numbers in their stored form, names as typed. */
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
