/**
 * Converts digits between Latin, Persian and Arabic-Indic forms and detects them; other characters
 * stay as they are. Except in `toLatinDigits`, null and undefined count as empty text. The shared
 * patterns are global, so use them with `replace` or `search`: `test` would remember its position
 * between calls.
 */
const EASTERN_DIGITS = /[\u06f0-\u06f9\u0660-\u0669]/g;
const LATIN_DIGITS = /[0-9]/g;
const PERSIAN_ZERO = 0x06f0;
const ARABIC_ZERO = 0x0660;

export function toLatinDigits(text: string): string {
  // The last hexadecimal digit of a Persian or Arabic-Indic digit's character code is the digit's value.
  return text.replace(EASTERN_DIGITS, (digit) => String(digit.charCodeAt(0) & 0xf));
}

export function convertArabicNumberToEnglish(text: string | null | undefined): string {
  return toLatinDigits(text ?? "");
}

export function convertEnglishToPersian(text: string | null | undefined): string {
  return withDigitsFrom(PERSIAN_ZERO, text);
}

export function convertEnglishNumberToArabic(text: string | null | undefined): string {
  return withDigitsFrom(ARABIC_ZERO, text);
}

/**
 * Also true for Persian digits.
 */
export function hasArabicNumbers(text: string | null | undefined): boolean {
  return (text ?? "").search(EASTERN_DIGITS) >= 0;
}

export function hasEnglishNumbers(text: string | null | undefined): boolean {
  return (text ?? "").search(LATIN_DIGITS) >= 0;
}

/**
 * Adds the digit's value to the code of the target zero: "3" becomes U+06F3 or U+0663.
 */
function withDigitsFrom(zero: number, text: string | null | undefined): string {
  return (text ?? "").replace(LATIN_DIGITS, (digit) => String.fromCharCode(zero + Number(digit)));
}
