import { convertEnglishNumberToArabic, convertEnglishToPersian, toLatinDigits } from "../text/digits";

/** The form in which an order number is searched and copied. */
export function normalizeOrderNumber(number: string): string {
  return toLatinDigits(number.trim().replace(/^#\s*/, ""));
}

export function formatOrderNumber(number: string | null | undefined, locale = "en"): string {
  if (!number?.trim()) return "—";
  const normalized = normalizeOrderNumber(number);
  const language = locale.toLowerCase().split(/[-_]/)[0];
  if (language === "fa") return convertEnglishToPersian(normalized);
  return language === "ar" ? convertEnglishNumberToArabic(normalized) : normalized;
}
