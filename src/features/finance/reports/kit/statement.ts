import type { FinancialStatementRow } from "@/domain/accounting/records";

export interface StatementSection {
  key: string;
  title: string;
  /** Accounts and the headings above them, as the service ordered them. */
  rows: FinancialStatementRow[];
  subtotal: FinancialStatementRow | null;
}

/** Rows under one heading, or rows without a heading: `group` is then null. */
export interface StatementBlock {
  group: FinancialStatementRow | null;
  rows: FinancialStatementRow[];
}

/** Groups rows by section. The sections are in the order in which they first appear in `rows`. */
export function groupStatement(rows: readonly FinancialStatementRow[]) {
  const byKey: Partial<Record<string, StatementSection>> = {};
  const sections: StatementSection[] = [];
  const totals: Partial<Record<string, FinancialStatementRow>> = {};

  const sectionOf = ({ section: key }: FinancialStatementRow) => {
    const known = byKey[key];
    if (known) return known;
    const section: StatementSection = { key, title: "", rows: [], subtotal: null };
    byKey[key] = section;
    sections.push(section);
    return section;
  };

  for (const row of rows) {
    if (row.kind === "total") totals[row.key] = row;
    else if (row.kind === "section") sectionOf(row).title = row.title;
    else if (row.kind === "subtotal") sectionOf(row).subtotal = row;
    else sectionOf(row).rows.push(row);
  }
  return { sections, byKey, totals };
}

/** Puts deeper rows under the heading before them. A heading without such rows becomes the only row of its block. */
export function nestStatementRows({ rows }: Pick<StatementSection, "rows">): StatementBlock[] {
  const blocks: StatementBlock[] = [];
  for (const row of rows) {
    const last = blocks.at(-1);
    const joinsLast = last && (!last.group || row.depth > last.group.depth);
    if (row.kind === "group") blocks.push({ group: row, rows: [] });
    else if (joinsLast) last.rows.push(row);
    else blocks.push({ group: null, rows: [row] });
  }
  return blocks.map((block) =>
    block.group && block.rows.length === 0 ? { group: block.group, rows: [block.group] } : block,
  );
}
