import { toLatinDigits } from "./digits";

// Messengers, spreadsheets and, on Android, the app's own texts carry marks that nobody sees.
const DIRECTION_MARKS = /[\u200e\u200f\u202a-\u202e\u2066-\u2069\u061c\ufeff]/g;
const MOBILE = /^(?:0|(?:00)?98)(9[0-9]{9})$/;
const MOBILE_LENGTH = 11;
/** Each mobile of a message, however its digits are parted; house number and postal code may stand beside it. */
const MOBILES = /(?<!\d)(?:0|98\s?|(?:00|\+)98[^\p{L}\d\n]{0,2})9(?:[^\p{L}\d\n]{0,2}\d){9}(?!\d)/gu;

/** A text without direction marks; the half spaces of names and the joiners of emoji stay. */
export const plainText = (text: string) => text.replace(DIRECTION_MARKS, "");

/** A number or a code: Latin digits, and nothing invisible at all. */
export const plainCode = (text: string) =>
  toLatinDigits(text)
    .replace(/\p{Cf}/gu, "")
    .trim();

/** A code that slips, letters and devices show in groups. */
export const ungroupedCode = (text: string) => plainCode(text).replace(/[\s\p{Pd}]/gu, "");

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

/** For fields that ask for a mobile: a customer's whole message may be pasted there. Any other text as it is. */
export function mobileIn(text: string): string {
  const [mobile, ...others] = new Set(plainCode(text).match(MOBILES)?.map(plainMobile));
  return mobile && others.length === 0 ? mobile : plainMobile(text);
}

/** The same for fields that hold digits alone, after any change. */
export function typedMobile(text: string): string {
  const digits = toLatinDigits(mobileIn(text)).replace(/[^0-9]/g, "");
  // What is left of a message are house numbers and postal codes.
  const isMessage = digits.length > MOBILE_LENGTH && /\p{L}/u.test(text);
  return isMessage ? "" : digits.slice(0, MOBILE_LENGTH);
}
