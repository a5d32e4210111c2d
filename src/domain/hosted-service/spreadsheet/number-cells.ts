/*
 * Turns spreadsheet cells into money amounts or general numbers, giving either a found value or a
 * refusal with a Persian message. Both parsers report an empty cell as found with null. A finite
 * numeric cell is used directly, while text goes through a shared splitter that separates sign,
 * whole digits and fraction. Sign, fraction and size limits are checked on those parts afterwards.
 */
import {
  type CellValue,
  faDigits,
  found,
  isEmptyCell,
  normalizePersianText,
  type Parsed,
  quote,
  refused,
} from "@/domain/spreadsheet/cell-text";
import { toLatinDigits } from "@/domain/text/digits";

// "rials" comes before "rial", which would otherwise match first and leave the "s" in the text.
const CURRENCY_WORDS = /ریال|تومان|﷼|irr|irt|tmn|rials|rial|tomans|toman/gi;
const THOUSANDS_MARKS = /[,٬،'’\s]/g;
const DECIMAL = /^(\d+)(?:\.(\d*))?$|^\.(\d+)$/;

type SplitNumber = { isNegative: boolean; digits: string; fraction: string };

/** Reads numbers with separators or a currency. A minus sign at either end or brackets mean a negative number. */
function splitNumber(cell: string): SplitNumber | null {
  // Trim comes last because removing a currency word can leave a space at the end, which would
  // hide a closing bracket or a trailing minus from the checks below.
  let text = toLatinDigits(normalizePersianText(cell)).replace(CURRENCY_WORDS, "").trim();
  let isNegative = false;
  const inBrackets = /^\((.*)\)$/.exec(text);
  if (inBrackets) {
    text = inBrackets[1].trim();
    isNegative = true;
  }
  // Only one sign is removed, so "5-" is read as -5, but "-5-" leaves "5-", which fails the
  // decimal pattern.
  const unsigned = /^[-−]/.test(text) ? text.slice(1) : text.replace(/[-−]$/, "");
  if (unsigned !== text) isNegative = true;

  const plain = unsigned.replaceAll("٫", ".").replace(THOUSANDS_MARKS, "");
  // Two or more points can only be grouping, so "1.234.567" becomes 1234567. A single point is a
  // decimal point: "1.234" has the fraction "234".
  const isGrouped = plain.split(".").length > 2;
  const match = DECIMAL.exec(isGrouped ? plain.replaceAll(".", "") : plain);
  if (!match) return null;
  // ".5" matches the third group alone, which gives digits "0" and fraction "5".
  return { isNegative, digits: match[1] ?? "0", fraction: match[2] ?? match[3] ?? "" };
}

/** Applies the sign, but returns 0 instead of -0. */
const signed = (size: number, isNegative: boolean) => (isNegative && size !== 0 ? -size : size);

/** Accepts whole amounts only. */
export function parseMoney(cell: CellValue, { allowNegative = false } = {}): Parsed<number> {
  if (isEmptyCell(cell)) return found<number>(null);
  const noNumber = refused(`مبلغ ${quote(cell)} عدد نیست.`);
  const parts =
    typeof cell === "number" && Number.isFinite(cell)
      ? { isNegative: cell < 0, size: Math.abs(cell), hasFraction: !Number.isInteger(cell) }
      : typeof cell === "string"
        ? partsOf(splitNumber(cell))
        : null;
  if (!parts) return noNumber;
  if (parts.hasFraction) return refused(`مبلغ ${quote(cell)} اعشار دارد؛ مبلغ باید عدد صحیح باشد.`);
  // Long digit strings lose precision in Number, so anything beyond the safe integer range is
  // refused instead of being stored rounded.
  if (!Number.isSafeInteger(parts.size)) return refused("مبلغ بیش از حد مجاز است.");
  const amount = signed(parts.size, parts.isNegative);
  return amount < 0 && !allowNegative ? refused("مبلغ نمی‌تواند منفی باشد.") : found(amount);
}

/**
 * A fraction of zeros does not count, so "12.00" passes as the whole amount 12.
 */
const partsOf = (number: SplitNumber | null) =>
  number && {
    isNegative: number.isNegative,
    size: Number(number.digits),
    hasFraction: /[1-9]/.test(number.fraction),
  };

export function parseNumber(
  cell: CellValue,
  { allowNegative = false, maxFractionDigits = 3 } = {},
): Parsed<number> {
  if (isEmptyCell(cell)) return found<number>(null);
  const noNumber = refused(`مقدار ${quote(cell)} عدد نیست.`);
  let value: number;
  let fraction: string;
  if (typeof cell === "number" && Number.isFinite(cell)) {
    value = signed(Math.abs(cell), cell < 0);
    fraction = String(Math.abs(cell)).split(".")[1] ?? "";
  } else {
    const number = typeof cell === "string" ? splitNumber(cell) : null;
    if (!number) return noNumber;
    // Trailing zeros go before the length check, so "1.5000" counts as one decimal digit.
    fraction = number.fraction.replace(/0+$/, "");
    value = signed(Number(`${number.digits}.${fraction || "0"}`), number.isNegative);
  }
  if (value < 0 && !allowNegative) return refused("مقدار نمی‌تواند منفی باشد.");
  if (fraction.length > maxFractionDigits) {
    return refused(`حداکثر ${faDigits(maxFractionDigits)} رقم اعشار پذیرفته می‌شود.`);
  }
  return Math.abs(value) <= Number.MAX_SAFE_INTEGER ? found(value) : refused("مقدار بیش از حد مجاز است.");
}
