import type { AccountLedgerLine } from "@/domain/accounting/ledger-records";
import { formatJalaliLabel } from "@/domain/dates/finance-labels";

/** A slice of a ledger, counted from its oldest line. */
export interface LedgerWindow {
  offset: number;
  limit: number;
}

export type LedgerRow =
  { type: "day"; key: string; label: string } | { type: "line"; key: string; line: AccountLedgerLine };

/** Returns the window of the newest lines. Its limit is at least 1, even for an empty ledger. */
export function tailWindow(total: number, size: number): LedgerWindow {
  const offset = Math.max(0, total - size);
  return { offset, limit: Math.max(1, total - offset) };
}

/**
 * Reads the page with the newest lines. The service counts from the oldest line, so a first request has to find out the
 * total. Its response also has the opening balance of the whole period, which the result keeps.
 */
export async function readNewest<Page extends { total: number; openingBalance?: unknown }>(
  read: (window: LedgerWindow) => Promise<Page>,
  size: number,
): Promise<Page> {
  const oldest = await read({ limit: size, offset: 0 });
  if (oldest.total <= size) return oldest;
  return { ...(await read(tailWindow(oldest.total, size))), openingBalance: oldest.openingBalance };
}

/** Returns the window before the one that begins at `offset`, or undefined if there is none. */
export function previousWindow(offset: number, size: number): LedgerWindow | undefined {
  if (offset <= 0) return undefined;
  const start = Math.max(0, offset - size);
  return { offset: start, limit: offset - start };
}

/** Adds a heading before each run of lines that have the same date. */
export function ledgerRows(lines: readonly AccountLedgerLine[]): LedgerRow[] {
  let previous: string | undefined;
  return lines.flatMap((line): LedgerRow[] => {
    const row = { type: "line", key: line.id, line } as const;
    const day = formatJalaliLabel(line.effectiveDate);
    if (day === previous) return [row];
    previous = day;
    return [{ type: "day", key: `day:${day}:${line.id}`, label: day || "بدون تاریخ" }, row];
  });
}
