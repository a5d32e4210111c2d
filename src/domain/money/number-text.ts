import { toLatinDigits } from "../text/digits";

/** A decimal number as written: its digits as one integer, and how many of them are decimals. */
export type Decimal = { digits: bigint; decimals: number };

const GROUPING_MARKS = /[,٬_ \u00A0\u200C]/g;
const DECIMAL = /^([+-]?)(\d+)(?:\.(\d+))?$/;

export const powerOfTen = (exponent: number) => 10n ** BigInt(exponent);

export function normalizeNumberText(text: string, dropGrouping: boolean): string {
  const plain = toLatinDigits(text.trim()).replace(/٫/g, ".").replace(/−/g, "-");
  return dropGrouping ? plain.replace(GROUPING_MARKS, "") : plain;
}

/** Reads plain decimal text: a sign, Latin digits and decimals, nothing else. */
export function readDecimal(text: string): Decimal | null {
  const match = DECIMAL.exec(text);
  if (!match) return null;
  const [, sign, whole, fraction = ""] = match;
  const magnitude = BigInt(whole + fraction);
  return { digits: sign === "-" ? -magnitude : magnitude, decimals: fraction.length };
}
