import type { ParsedTable } from "@/domain/assistant/parsed-table";
import { toLatinDigits } from "@/domain/text/digits";
import { faNumber } from "@/domain/text/fa-number";

export const PREVIEW_ROWS = 4;
const PREVIEW_COLUMNS = 3;
const NAMELESS = ["شناسه", "ردیف", "#"];
const FIGURE = /^-?[\d.,٬٫]+$/;

/** Too much for the width of a message. */
export const isLargeTable = ({ headers, rows }: ParsedTable) => rows.length > 5 || headers.length > 4;

/** The columns that tell most: the name, and the last figures. */
export function previewColumns({ headers, rows }: ParsedTable): number[] {
  const all = headers.map((_, column) => column);
  const named = all.filter((column) => !NAMELESS.includes(headers[column].trim()));
  const [name, ...others] = named.length > 0 ? named : all;
  const figures = others.filter((column) => FIGURE.test(toLatinDigits(rows[0]?.[column] ?? "").trim()));
  const rest = figures.length > 0 ? figures.slice(-2) : others;
  return [name, ...rest].slice(0, PREVIEW_COLUMNS);
}

/** How much of the width a column of the preview takes. */
export function previewWeight({ headers, rows }: ParsedTable, column: number): number {
  const texts = [headers[column], ...rows.slice(0, PREVIEW_ROWS).map((row) => row[column])];
  return Math.min(24, Math.max(6, ...texts.map((text) => text?.length ?? 0)));
}

export function previewCaption({ headers, rows }: ParsedTable): string {
  if (rows.length > PREVIEW_ROWS) return `نمایش ${faNumber(PREVIEW_ROWS)} از ${faNumber(rows.length)} ردیف`;
  return `${faNumber(rows.length)} ردیف، ${faNumber(headers.length)} ستون`;
}
