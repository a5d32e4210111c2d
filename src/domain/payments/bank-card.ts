import { sanitizeNumericInput } from "../text/numeric-input";
import { numbersIn, plainCode } from "../text/pasted";

export const CARD_NUMBER_LENGTH = 16;
export const IBAN_DIGITS = 24;
export const IBAN_PATTERN = /^IR\d{24}$/;

const IN_FOURS = /\b[0-9]{4}(?:[ -][0-9]{4})+\b/g;

/** A number that stands by itself, though only a blank may part it from the account before it. */
const numberAlone = (text: string, length: number) =>
  plainCode(text)
    .replace(IN_FOURS, (number) => number.replace(/[ -]/g, ""))
    .split(/[^0-9]+/)
    .find((number) => number.length === length);

/** Out of what a bank's app or a note says; else the first digits, as while it is typed. */
const digitsIn = (text: string, length: number): string =>
  numberAlone(text, length) ?? numbersIn(text, length)[0] ?? sanitizeNumericInput(text).slice(0, length);

/** The digits of a card number, however it was typed or pasted. */
export const normalizeCardNumber = (text: string): string => digitsIn(text, CARD_NUMBER_LENGTH);

/** In fours, as on the card. */
export const groupCardNumber = (digits: string): string => digits.replace(/\d{4}(?=\d)/g, "$& ");

/** "IR" and the digits; nothing while there are none. */
export function normalizeIban(text: string): string {
  const digits = digitsIn(text, IBAN_DIGITS);
  return digits && `IR${digits}`;
}
