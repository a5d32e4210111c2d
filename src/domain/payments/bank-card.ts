import { sanitizeNumericInput } from "../text/numeric-input";
import { numbersIn, plainCode } from "../text/pasted";

export const CARD_NUMBER_LENGTH = 16;
export const IBAN_DIGITS = 24;
export const IBAN_PATTERN = /^IR\d{24}$/;

const IN_FOURS = /\b[0-9]{4}(?:[ -][0-9]{4})+\b/g;

/**
 * Finds a number of exactly `length` digits, in one piece or in groups of four. Unlike `numbersIn`, it also finds a
 * number that only a space separates from another number, such as an account number.
 */
const findSeparateNumber = (text: string, length: number) =>
  plainCode(text)
    .replace(IN_FOURS, (number) => number.replace(/[ -]/g, ""))
    .split(/[^0-9]+/)
    .find((number) => number.length === length);

/**
 * Finds a number with `length` digits in pasted text. If there is none, for example while the user is typing, returns
 * the first `length` digits.
 */
const digitsIn = (text: string, length: number): string =>
  findSeparateNumber(text, length) ??
  numbersIn(text, length)[0] ??
  sanitizeNumericInput(text).slice(0, length);

/** The digits of a card number, however it was typed or pasted. */
export const normalizeCardNumber = (text: string): string => digitsIn(text, CARD_NUMBER_LENGTH);

/** Groups the digits in fours, as printed on the card. */
export const groupCardNumber = (digits: string): string => digits.replace(/\d{4}(?=\d)/g, "$& ");

/** Returns "IR" and the digits, or an empty string if there are no digits. */
export function normalizeIban(text: string): string {
  const digits = digitsIn(text, IBAN_DIGITS);
  return digits && `IR${digits}`;
}
