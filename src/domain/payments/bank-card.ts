import { sanitizeNumericInput } from "../text/numeric-input";
import { numbersIn } from "../text/pasted";

export const CARD_NUMBER_LENGTH = 16;
export const IBAN_DIGITS = 24;
export const IBAN_PATTERN = /^IR\d{24}$/;

/** Out of what a bank's app shares; else the first digits, as while it is typed. */
const digitsIn = (text: string, length: number): string =>
  numbersIn(text, length)[0] ?? sanitizeNumericInput(text).slice(0, length);

/** The digits of a card number, however it was typed or pasted. */
export const normalizeCardNumber = (text: string): string => digitsIn(text, CARD_NUMBER_LENGTH);

/** In fours, as on the card. */
export const groupCardNumber = (digits: string): string => digits.replace(/\d{4}(?=\d)/g, "$& ");

/** "IR" and the digits; nothing while there are none. */
export function normalizeIban(text: string): string {
  const digits = digitsIn(text, IBAN_DIGITS);
  return digits && `IR${digits}`;
}
