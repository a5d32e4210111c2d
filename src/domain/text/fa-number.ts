import { convertEnglishToPersian } from "./digits";

/** A left-to-right mark keeps the sign on the left of its number, even inside Persian text. */
export const PLUS = "\u200E+";
export const MINUS = "\u200E\u2212";
const DECIMALS = 3;

const formatters = new Map<string, Intl.NumberFormat>();

/** Caches formatters, because creating one takes far longer than using it, and lists format hundreds of numbers. */
function numberFormatter(locale: string, minimum: number, maximum: number): Intl.NumberFormat {
  const key = `${locale}|${minimum}|${maximum}`;
  let formatter = formatters.get(key);
  if (!formatter) {
    formatter = new Intl.NumberFormat(locale, {
      minimumFractionDigits: minimum,
      maximumFractionDigits: Math.max(minimum, maximum),
    });
    formatters.set(key, formatter);
  }
  return formatter;
}

/**
 * Formats a number with the platform's `Intl`. iPhones round halves to the even neighbour. Adding a small amount makes
 * them round halves up (away from zero), like other platforms.
 */
export function platformNumber(value: number, locale: string, minimum: number, maximum: number): string {
  const [, fraction = ""] = String(value).split(".");
  const isHalf = fraction.length === Math.max(minimum, maximum) + 1 && fraction.endsWith("5");
  const shown = isHalf ? value + Math.sign(value) / 10 ** fraction.length : value;
  return numberFormatter(locale, minimum, maximum).format(shown);
}

/** Formats a number as "۱٬۲۵۰٫۵", by default with at most three decimals. Returns "—" for NaN and infinity. */
export function faNumber(value: number, maxDecimals = DECIMALS): string {
  if (!Number.isFinite(value)) return "—";
  if (!Number.isSafeInteger(value)) return platformNumber(value, "fa-IR", 0, maxDecimals);
  // Formats whole numbers without `Intl`, whose first formatter would delay the first screen at every start.
  const grouped = String(Math.abs(value)).replace(/\B(?=(\d{3})+$)/g, "٬");
  return (value < 0 ? MINUS : "") + convertEnglishToPersian(grouped);
}
