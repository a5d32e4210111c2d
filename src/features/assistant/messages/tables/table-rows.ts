import type { CardEntityType } from "@/domain/assistant/card-data";
import type { ParsedTable } from "@/domain/assistant/parsed-table";
import { toLatinDigits } from "@/domain/text/digits";
import { comparePersian } from "@/domain/text/persian";

export type TableSort = { column: number; direction: "asc" | "desc" };

/** Words that identify an entity type. If a cell matches several types, the first in this list wins. */
const ENTITY_WORDS: readonly [CardEntityType, string[]][] = [
  ["product", ["product", "محصول"]],
  ["category", ["category", "دسته"]],
  ["unit", ["unit", "واحد"]],
  ["currency", ["currency", "ارز"]],
  ["order", ["order", "سفارش"]],
  ["customer", ["customer", "مشتری"]],
];

const NUMBER = /^[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?$/i;

/** Adds empty cells until the headers and all rows have the same number of cells. */
export function squareTable({ key, headers, rows }: ParsedTable): ParsedTable {
  const count = Math.max(headers.length, ...rows.map((row) => row.length));
  const fill = (cells: string[]) => Array.from({ length: count }, (_, column) => cells[column] ?? "");
  return { key, headers: fill(headers), rows: rows.map(fill) };
}

/** Cycles through ascending, descending and the original order. */
export function nextSort(sort: TableSort | null, column: number): TableSort | null {
  if (sort?.column !== column) return { column, direction: "asc" };
  return sort.direction === "asc" ? { column, direction: "desc" } : null;
}

export function sortRows(rows: string[][], sort: TableSort | null): string[][] {
  if (!sort) return rows;
  const sign = sort.direction === "asc" ? 1 : -1;
  return rows
    .map((row) => ({ row, key: sortKey(row[sort.column] ?? "") }))
    .sort(({ key: a }, { key: b }) => {
      const order =
        typeof a === "number" && typeof b === "number" ? a - b : comparePersian(String(a), String(b));
      return sign * order;
    })
    .map(({ row }) => row);
}

const UNIT = /\s*(?:[آ-ی\u200c]+|[٪%])$/;

function sortKey(cell: string): string | number {
  const text = toLatinDigits(cell).replace(/[,٬]/g, "").trim();
  const figure = text.replace(UNIT, "").replace("−", "-").replace("٫", ".");
  const number = NUMBER.test(figure) ? Number(figure) : Number.NaN;
  return Number.isFinite(number) ? number : text.toLowerCase();
}

export function columnWidth({ headers, rows }: ParsedTable, column: number): number {
  const longest = rows.reduce((length, row) => Math.max(length, row[column].length), headers[column].length);
  return Math.min(320, Math.max(120, longest * 8 + 32));
}

const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0);

/** Estimates a word's width in points. Letters are narrower than digits. */
const widthOf = (word: string) => word.length * (/[\d۰-۹]/.test(word) ? 8 : 6.5);
const widest = (texts: string[]) =>
  Math.max(
    0,
    ...texts.map((text) => text.split(/\s+/).map(widthOf)).flatMap((words) => [...words, sum(words) / 4]),
  );

/**
 * Returns the least width at which no word or amount is cut off and longer texts fit into about four lines, but at most
 * 320 points. The title also needs room for its sort button.
 */
export function leastColumnWidth({ headers, rows }: ParsedTable, column: number, fontScale: number): number {
  const title = widest([headers[column]]) * fontScale + 54;
  const cells = widest(rows.map((row) => row[column])) * fontScale + 24;
  return Math.min(320, Math.max(title, cells));
}

/** How many points of the first hidden column stay visible, as a hint that the table scrolls. */
const PEEK = 20;

/**
 * Returns the column widths. Columns that do not fit into `width` shrink, but not below `least`. If that is not enough,
 * the table scrolls. Until the user scrolls, only whole columns and `PEEK` points of the next one are visible, because
 * an amount without its first digits would look like a smaller amount.
 */
export function fitColumns(wanted: number[], least: readonly number[], width: number): number[] {
  if (sum(wanted) <= width) return wanted;
  const room = sum(least) > width ? width - PEEK : width;
  let count = least.length;
  while (count > 1 && sum(least.slice(0, count)) > room) count -= 1;
  const excess = sum(wanted.slice(0, count)) - room;
  const spare = sum(wanted.slice(0, count)) - sum(least.slice(0, count));
  return wanted.map((column, place) => {
    if (place >= count) return column;
    return excess > 0
      ? column - ((column - least[place]) * excess) / Math.max(spare, excess)
      : column - excess / count;
  });
}

/** Returns the columns with the entity type and id of each row's record, or null if the table lacks either. */
export function recordColumns({ headers }: ParsedTable): { type: number; id: number } | null {
  const titles = headers.map((header) => header.trim().toLowerCase());
  const find = (words: string[]) => titles.findIndex((title) => words.some((word) => title.includes(word)));
  const type = find(["نوع", "type"]);
  const id = find(["شناسه", "id", "کد"]);
  return type >= 0 && id >= 0 ? { type, id } : null;
}

export function recordOfRow(
  row: string[],
  columns: { type: number; id: number },
): { entityType: CardEntityType; id: number } | null {
  const entityType = resolveEntityTypeFromCell(row[columns.type]);
  const digits = toLatinDigits(row[columns.id]).replace(/[^\d.-]/g, "");
  const id = digits ? Math.trunc(Number(digits)) : 0;
  return entityType && id > 0 ? { entityType, id } : null;
}

const normalizeTypeLabel = (text: string) =>
  toLatinDigits(text)
    .toLowerCase()
    .replace(/[\s\u200c]/g, "");

export function resolveEntityTypeFromCell(cell: string): CardEntityType | null {
  const label = normalizeTypeLabel(cell);
  return ENTITY_WORDS.find(([, words]) => words.some((word) => label.includes(word)))?.[0] ?? null;
}
