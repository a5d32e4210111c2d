import type { CardEntityType } from "@/domain/assistant/card-data";
import type { ParsedTable } from "@/domain/assistant/parsed-table";
import { toLatinDigits } from "@/domain/text/digits";
import { comparePersian } from "@/domain/text/persian";

export type TableSort = { column: number; direction: "asc" | "desc" };

/** The words for each kind of record; the first kind one of whose words occurs wins. */
const ENTITY_WORDS: readonly [CardEntityType, string[]][] = [
  ["product", ["product", "محصول"]],
  ["category", ["category", "دسته"]],
  ["unit", ["unit", "واحد"]],
  ["currency", ["currency", "ارز"]],
  ["order", ["order", "سفارش"]],
  ["customer", ["customer", "مشتری"]],
];

const NUMBER = /^[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?$/i;

/** Every row gets as many cells as the widest has. */
export function squareTable({ key, headers, rows }: ParsedTable): ParsedTable {
  const count = Math.max(headers.length, ...rows.map((row) => row.length));
  const fill = (cells: string[]) => Array.from({ length: count }, (_, column) => cells[column] ?? "");
  return { key, headers: fill(headers), rows: rows.map(fill) };
}

/** Up, down, and back to the order in which the rows came. */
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

function sortKey(cell: string): string | number {
  const text = toLatinDigits(cell).replace(/[,٬]/g, "").trim();
  const number = NUMBER.test(text) ? Number(text) : Number.NaN;
  return Number.isFinite(number) ? number : text.toLowerCase();
}

export function columnWidth({ headers, rows }: ParsedTable, column: number): number {
  const longest = rows.reduce((length, row) => Math.max(length, row[column].length), headers[column].length);
  return Math.min(320, Math.max(120, longest * 8 + 32));
}

/** The columns that say which record a row stands for; null when the table does not say it. */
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
