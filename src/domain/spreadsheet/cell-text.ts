import { toPersianNumber } from "../dates/finance-labels";
import { toLatinDigits } from "../text/digits";
import { plainText } from "../text/pasted";
import { normalizePersianChars } from "../text/persian";

/** The value of a cell, as returned by libraries that read spreadsheets. */
export type CellValue = string | number | boolean | Date | null | undefined;

/** The value of a cell, null if the cell is empty, or an error text that says how to write the value correctly. */
export type Parsed<Value> = { ok: true; value: Value | null } | { ok: false; error: string };

export const toAsciiDigits = toLatinDigits;
export const faDigits = toPersianNumber;

const QUOTE_LENGTH = 40;
const JOINERS_AND_SEPARATORS = /[\u200c\s_-]|\u200d/g;
/** Matches the apostrophe that keeps a spreadsheet from reading the text as a formula. */
const FORMULA_GUARD = /^'(?=[=+\-@])/;

export const found = <Value>(value: Value | null): Parsed<Value> => ({ ok: true, value });
export const refused = (error: string): { ok: false; error: string } => ({ ok: false, error });

export function normalizePersianText(text: string): string {
  return normalizePersianChars(plainText(text)).replace(/\s+/g, " ").trim();
}

/** Returns a key for comparing texts. Ignores letter variants, digit scripts, case, joiners, spaces, "-" and "_". */
export function matchKey(text: string): string {
  return toLatinDigits(normalizePersianText(text)).replace(JOINERS_AND_SEPARATORS, "").toLowerCase();
}

export function isEmptyCell(value: CellValue): value is null | undefined | "" {
  return (
    value === null || value === undefined || (typeof value === "string" && normalizePersianText(value) === "")
  );
}

export function normalizeCellText(value: CellValue): string | null {
  if (isEmptyCell(value)) return null;
  const isTime = value instanceof Date && !Number.isNaN(value.getTime());
  const text = normalizePersianText(isTime ? value.toISOString() : String(value));
  return text.replace(FORMULA_GUARD, "") || null;
}

/** Returns the cell's text in quotation marks, shortened, for an error message. */
export function quote(value: CellValue): string {
  const text = typeof value === "string" ? normalizePersianText(value) : String(value);
  return `«${text.length > QUOTE_LENGTH ? `${text.slice(0, QUOTE_LENGTH)}…` : text}»`;
}
