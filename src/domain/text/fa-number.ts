import { convertEnglishToPersian } from "./digits";

/** A left-to-right mark keeps the sign on the left of its number, inside Persian text too. */
export const PLUS = "\u200E+";
export const MINUS = "\u200E\u2212";
const DECIMALS = 3;

const formatters = new Map<string, Intl.NumberFormat>();

/** Making a formatter costs far more than using one, and lists write hundreds of numbers. */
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

/** As the platform writes it. An iPhone takes halves to their even neighbour: with a little more they go up there, too. */
export function platformNumber(value: number, locale: string, minimum: number, maximum: number): string {
  const [, fraction = ""] = String(value).split(".");
  const isHalf = fraction.length === Math.max(minimum, maximum) + 1 && fraction.endsWith("5");
  const shown = isHalf ? value + Math.sign(value) / 10 ** fraction.length : value;
  return numberFormatter(locale, minimum, maximum).format(shown);
}

/** "۱٬۲۵۰٫۵", with three decimals at most; "—" for what is no number. */
export function faNumber(value: number, maxDecimals = DECIMALS): string {
  if (!Number.isFinite(value)) return "—";
  if (!Number.isSafeInteger(value)) return platformNumber(value, "fa-IR", 0, maxDecimals);
  // By hand, since the platform's first formatter holds up the first screen of every start.
  const grouped = String(Math.abs(value)).replace(/\B(?=(\d{3})+$)/g, "٬");
  return (value < 0 ? MINUS : "") + convertEnglishToPersian(grouped);
}
