import { toLatinDigits } from "../text/digits";

/** A decimal number as written: "1.50" is `{ digits: 150n, decimals: 2 }`. */
export type Decimal = { digits: bigint; decimals: number };

const GROUPING_MARKS = /[,٬_ \u00A0\u200C]/g;
const DECIMAL = /^([+-]?)(\d+)(?:\.(\d+))?$/;

export const powerOfTen = (exponent: number) => 10n ** BigInt(exponent);

export function normalizeNumberText(text: string, dropGrouping: boolean): string {
  const plain = toLatinDigits(text.trim()).replace(/٫/g, ".").replace(/−/g, "-");
  return dropGrouping ? plain.replace(GROUPING_MARKS, "") : plain;
}

/** Reads text like "-1.50": Latin digits with an optional sign and fraction. Returns null for any other text. */
export function readDecimal(text: string): Decimal | null {
  const match = DECIMAL.exec(text);
  if (!match) return null;
  const [, sign, whole, fraction = ""] = match;
  const magnitude = BigInt(whole + fraction);
  return { digits: sign === "-" ? -magnitude : magnitude, decimals: fraction.length };
}
