import { toLatinDigits } from "./digits";

// Text copied from messengers, spreadsheets and, on Android, from this app may contain invisible direction marks.
const DIRECTION_MARKS = /[\u200e\u200f\u202a-\u202e\u2066-\u2069\u061c\ufeff]/g;
const MOBILE = /^(?:0|(?:00)?98)(9[0-9]{9})$/;
const MOBILE_LENGTH = 11;
/** Matches each mobile number in a message, however its digits are grouped, also next to other numbers. */
const MOBILES = /(?<!\d)(?:0|98\s?|(?:00|\+)98[^\p{L}\d\n]{0,2})9(?:[^\p{L}\d\n]{0,2}\d){9}(?!\d)/gu;

/** Removes direction marks. The zero-width non-joiners in Persian names and the joiners in emoji stay. */
export const plainText = (text: string) => text.replace(DIRECTION_MARKS, "");

/** Cleans a number or code: converts its digits to Latin ones and removes all invisible characters. */
export const plainCode = (text: string) =>
  toLatinDigits(text)
    .replace(/\p{Cf}/gu, "")
    .trim();

/** Like `plainCode`, but also removes spaces and dashes, because many codes are printed or displayed in groups. */
export const ungroupedCode = (text: string) => plainCode(text).replace(/[\s\p{Pd}]/gu, "");

/** Returns the numbers in a message that have exactly `length` digits, not counting spaces and hyphens. */
export const numbersIn = (text: string, length: number) =>
  plainCode(text)
    .split(/[^0-9 -]/)
    .map((one) => one.replace(/[^0-9]/g, ""))
    .filter((one) => one.length === length);

/** Converts a mobile number such as "+98 912 …" or "0912-555-…" to the stored form. Returns other text unchanged. */
export function plainMobile(text: string): string {
  const number = toLatinDigits(text).replace(/[^\p{L}0-9]/gu, "");
  return MOBILE.test(number) ? number.replace(MOBILE, "0$1") : text;
}

/**
 * For mobile number fields, into which a customer's whole message may be pasted: returns the message's mobile number if
 * it contains exactly one. Returns other text unchanged.
 */
export function mobileIn(text: string): string {
  const [mobile, ...others] = new Set(plainCode(text).match(MOBILES)?.map(plainMobile));
  return mobile && others.length === 0 ? mobile : plainMobile(text);
}

/** Like `mobileIn`, but returns only digits, for fields that accept nothing else. Also works while typing. */
export function typedMobile(text: string): string {
  const digits = toLatinDigits(mobileIn(text)).replace(/[^0-9]/g, "");
  // A text with letters and more than 11 digits is a message in which `mobileIn` found no mobile number, or several.
  // Return nothing for it, because the first 11 digits could be a house number and part of a postal code, or another
  // person's mobile number.
  const isMessage = digits.length > MOBILE_LENGTH && /\p{L}/u.test(text);
  return isMessage ? "" : digits.slice(0, MOBILE_LENGTH);
}
