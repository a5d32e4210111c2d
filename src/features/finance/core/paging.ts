import { amount, list, type Read, record } from "@/core/http/shape";

export const FINANCE_PAGE_SIZE = 30;

/** `total` counts the rows of all pages. */
export type FinancePage<Row> = { items: Row[]; total: number };

export const readPage = <Row extends object>(readRow: Read<Row> = record<Row>()) =>
  record<FinancePage<Row>>({ items: list(readRow), total: amount });

/** Returns the offset of the next page, or undefined at the end. An empty page is the end, whatever `total` says. */
export function nextOffset<Page extends { total: number }>(
  lastPage: Page | undefined,
  pages: readonly Page[],
  rowsOf: (page: Page) => number,
): number | undefined {
  if (!lastPage || rowsOf(lastPage) === 0) return undefined;
  const loaded = pages.reduce((count, page) => count + rowsOf(page), 0);
  return loaded < lastPage.total ? loaded : undefined;
}
