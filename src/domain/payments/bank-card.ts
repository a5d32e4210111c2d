import { sanitizeNumericInput } from "../text/numeric-input";
import { plainCode } from "../text/pasted";

export const CARD_NUMBER_LENGTH = 16;
export const IBAN_DIGITS = 24;
export const IBAN_PATTERN = /^IR\d{24}$/;

/** The number of that length among all that a bank's app shares; else the first digits, as while it is typed. */
function numberIn(text: string, length: number): string {
  const numbers = plainCode(text)
    .split(/[^0-9 -]/)
    .map((one) => sanitizeNumericInput(one));
  return numbers.find((one) => one.length === length) ?? sanitizeNumericInput(text).slice(0, length);
}

/** The digits of a card number, however it was typed or pasted. */
export const normalizeCardNumber = (text: string): string => numberIn(text, CARD_NUMBER_LENGTH);

/** In fours, as on the card. */
export const groupCardNumber = (digits: string): string => digits.replace(/\d{4}(?=\d)/g, "$& ");

/** "IR" and the digits; nothing while there are none. */
export function normalizeIban(text: string): string {
  const digits = numberIn(text, IBAN_DIGITS);
  return digits && `IR${digits}`;
}
