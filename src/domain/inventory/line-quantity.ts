import { convertArabicNumberToEnglish } from "../text/digits";

/** Returns the number at the start of the text, or null if there is none. A half-typed "2." is read as 2. */
export function leadingNumber(text: string): number | null {
  const number = Number.parseFloat(text);
  return Number.isFinite(number) ? number : null;
}

/** Parses the text of a quantity or price field, which contains only Latin digits and a decimal point. */
export const parseLineQuantity = leadingNumber;

export function isValidLineQuantity(text: string, allowsZero: boolean): boolean {
  const quantity = parseLineQuantity(text);
  return quantity !== null && (allowsZero ? quantity >= 0 : quantity > 0);
}

/** Reads a line's quantity or price, which may have Persian digits or commas. Null if it is negative or invalid. */
export function parseNumericInput(text: string): number | null {
  const plain = convertArabicNumberToEnglish(text).replaceAll(",", "").trim();
  return plain.startsWith("-") ? null : leadingNumber(plain);
}

/** Adds `step`, but returns at least `floor`. Keeps fractions, up to three decimals: 1.5 plus 1 is 2.5. */
export function stepQuantity(quantity: number, step: number, floor: number): string {
  const thousandths = (quantity + step) * 1000;
  const rounded = (Math.sign(thousandths) * Math.round(Math.abs(thousandths))) / 1000;
  return plainDecimal(Math.max(floor, rounded));
}

/** Formats a number without an exponent, which `canonicalDecimal` cannot read. */
export function plainDecimal(number: number): string {
  const text = String(number);
  return text.includes("e")
    ? number.toLocaleString("en-US", { useGrouping: false, maximumFractionDigits: 20 })
    : text;
}
