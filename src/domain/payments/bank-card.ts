import { sanitizeNumericInput } from "../text/numeric-input";

export const CARD_NUMBER_LENGTH = 16;
export const IBAN_DIGITS = 24;
export const IBAN_PATTERN = /^IR\d{24}$/;

/** The digits of a card number, however it was typed or pasted. */
export const normalizeCardNumber = (text: string): string =>
  sanitizeNumericInput(text).slice(0, CARD_NUMBER_LENGTH);

/** In fours, as on the card. */
export const groupCardNumber = (digits: string): string => digits.replace(/\d{4}(?=\d)/g, "$& ");

/** "IR" and the digits; nothing while there are none. */
export function normalizeIban(text: string): string {
  const digits = sanitizeNumericInput(text).slice(0, IBAN_DIGITS);
  return digits && `IR${digits}`;
}
