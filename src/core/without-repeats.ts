/**
 * Removes duplicates from a list that is loaded page by page: if a record is added between two requests, the next page
 * repeats the last row.
 */
export const withoutRepeats = <Row>(rows: readonly Row[], keyOf: (row: Row) => unknown): Row[] => [
  ...new Map(rows.map((row) => [keyOf(row), row])).values(),
];
