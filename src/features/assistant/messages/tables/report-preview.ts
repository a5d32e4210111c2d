import type { ParsedTable } from "@/domain/assistant/parsed-table";
import { toLatinDigits } from "@/domain/text/digits";
import { faNumber } from "@/domain/text/fa-number";

export const PREVIEW_ROWS = 4;
const PREVIEW_COLUMNS = 3;
const ID_HEADERS = ["شناسه", "ردیف", "#"];
const FIGURE = /^-?[\d.,٬٫]+$/;
const isFigure = (cell = "") => FIGURE.test(toLatinDigits(cell).trim());
/** Widths in points, at the preview's font size. */
const WIDEST_DIGIT = 8;
const LEAST_NAME = 64;
const GAP = 12;

/** Whether a table is too large for a message, which then shows only a preview of it. */
export const isLargeTable = ({ headers, rows }: ParsedTable) => rows.length > 5 || headers.length > 4;

/**
 * Returns the preview's columns: the first that is not an id or row number, usually the name, and the last two with
 * numbers. If no other column has numbers, the two columns after the name are used.
 */
export function previewColumns({ headers, rows }: ParsedTable): number[] {
  const all = headers.map((_, column) => column);
  const named = all.filter((column) => !ID_HEADERS.includes(headers[column].trim()));
  const [name, ...others] = named.length > 0 ? named : all;
  const figures = others.filter((column) => isFigure(rows[0]?.[column]));
  const rest = figures.length > 0 ? figures.slice(-2) : others;
  return [name, ...rest].slice(0, PREVIEW_COLUMNS);
}

/** Returns a column's `flex` in the preview: the length of its longest text, within limits. */
function previewWeight({ headers, rows }: ParsedTable, column: number): number {
  const texts = [headers[column], ...rows.slice(0, PREVIEW_ROWS).map((row) => row[column])];
  return Math.min(24, Math.max(6, ...texts.map((text) => text?.length ?? 0)));
}

/**
 * Returns the preview's columns with their widths. Numbers must not be cut off, so the last column is dropped if they
 * leave too little room for the name.
 */
export function previewLayout(table: ParsedTable, width: number) {
  const columns = previewColumns(table).map((column, place) => {
    const figures = table.rows
      .slice(0, PREVIEW_ROWS)
      .map((row) => row[column])
      .filter(isFigure);
    const minWidth = Math.max(
      place === 0 ? LEAST_NAME : 0,
      ...figures.map(({ length }) => length * WIDEST_DIGIT),
    );
    return { column, flex: previewWeight(table, column), minWidth };
  });
  const isTooWide = () => columns.reduce((sum, { minWidth }) => sum + minWidth + GAP, -GAP) > width;
  while (columns.length > 2 && isTooWide()) columns.pop();
  return columns;
}

export function previewCaption({ headers, rows }: ParsedTable): string {
  if (rows.length > PREVIEW_ROWS) return `نمایش ${faNumber(PREVIEW_ROWS)} از ${faNumber(rows.length)} ردیف`;
  return `${faNumber(rows.length)} ردیف، ${faNumber(headers.length)} ستون`;
}
