import { toLatinDigits } from "../text/digits";

const ARABIC_POINT = /\u066b/g;
const GROUPING = /[\u066c\u060c,\s]/g;

/** Converts a typed number to plain decimal text. Null if it is invalid, negative or has too many decimals. */
export function canonicalDecimal(text: string, maxDecimals: number): string | null {
  const plain = toLatinDigits(text).replace(ARABIC_POINT, ".").replace(GROUPING, "");
  const match = /^(\d*)(?:\.(\d*))?$/.exec(plain);
  if (!match || !/\d/.test(plain)) return null;
  const whole = match[1].replace(/^0+(?=\d)/, "") || "0";
  const fraction = (match[2] ?? "").replace(/0+$/, "");
  if (fraction.length > maxDecimals) return null;
  return fraction ? `${whole}.${fraction}` : whole;
}
