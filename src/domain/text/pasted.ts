import { toLatinDigits } from "./digits";

// Messengers, spreadsheets and, on Android, the app's own texts carry marks that nobody sees.
const DIRECTION_MARKS = /[\u200e\u200f\u202a-\u202e\u2066-\u2069\u061c\ufeff]/g;
const MOBILE = /^(?:0|(?:00)?98)(9[0-9]{9})$/;
const MOBILE_LENGTH = 11;

/** A text without direction marks; the half spaces of names and the joiners of emoji stay. */
export const plainText = (text: string) => text.replace(DIRECTION_MARKS, "");

/** A number or a code: Latin digits, and nothing invisible at all. */
export const plainCode = (text: string) =>
  toLatinDigits(text)
    .replace(/\p{Cf}/gu, "")
    .trim();

/** The numbers of that length among all that a message holds. */
export const numbersIn = (text: string, length: number) =>
  plainCode(text)
    .split(/[^0-9 -]/)
    .map((one) => one.replace(/[^0-9]/g, ""))
    .filter((one) => one.length === length);

/** "+98 912 …" and "0912-555-…" in the form in which mobiles are kept; any other text as it is. */
export function plainMobile(text: string): string {
  const number = toLatinDigits(text).replace(/[^\p{L}0-9]/gu, "");
  return MOBILE.test(number) ? number.replace(MOBILE, "0$1") : text;
}

/** What a field for mobiles alone holds after any change: digits, the country code written as a zero. */
export function typedMobile(text: string): string {
  const digits = toLatinDigits(text).replace(/[^0-9]/g, "");
  return digits.replace(MOBILE, "0$1").slice(0, MOBILE_LENGTH);
}
