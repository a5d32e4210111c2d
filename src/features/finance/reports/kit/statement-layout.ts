import type { FinancialStatementRow } from "@/domain/accounting/records";
import { scaleBars } from "./shares";
import { nestStatementRows, type StatementSection } from "./statement";

interface StatementLine {
  row: FinancialStatementRow;
  /** Size relative to the section's largest row; undefined without bars. */
  fraction?: number;
  /** Size relative to all rows of the section together; undefined without bars. */
  share?: number;
}

interface LaidOutBlock {
  key: string;
  heading: FinancialStatementRow | null;
  lines: StatementLine[];
}

/**
 * Returns the blocks of a section as they are displayed. With bars, the largest row of a block comes first, and rows at
 * zero are left out. A section that has nothing to show has no blocks.
 */
export function layOutStatement(section: StatementSection, bars: boolean): LaidOutBlock[] {
  const blocks = nestStatementRows(section);
  const scaled = scaleBars(
    blocks.flatMap(({ rows }) => rows),
    ({ amount }) => amount,
  );
  if (bars && scaled.length === 0) return [];
  return blocks.map(({ group, rows }) => ({
    key: (group ?? rows[0]).key,
    heading: group && rows[0] !== group ? group : null,
    lines: bars
      ? scaled
          .filter(({ item }) => rows.includes(item))
          .map(({ item: row, fraction, share }) => ({ row, fraction, share }))
      : rows.map((row) => ({ row })),
  }));
}
