/*
 * Derives a signed closing balance from each row's two closing columns, filters rows by it, and
 * sums columns to test whether they balance.
 */
import type { TrialBalanceAmounts } from "@/domain/accounting/ledger-records";
import { difference, sumOf } from "@/domain/money/reckon";

/** Returns the closing balance: positive for a debit, negative for a credit, null if an amount cannot be read. */
export function trialRowBalance(row: Pick<TrialBalanceAmounts, "closingDebit" | "closingCredit">) {
  return difference(row.closingDebit, row.closingCredit);
}

export function rowsWithBalance<Row extends Pick<TrialBalanceAmounts, "closingDebit" | "closingCredit">>(
  rows: readonly Row[],
): Row[] {
  // An unreadable balance is null, not 0, so its row stays visible.
  return rows.filter((row) => trialRowBalance(row) !== 0);
}

export function trialBalanceTotals(rows: readonly Partial<TrialBalanceAmounts>[]) {
  const sumIn = (column: keyof TrialBalanceAmounts) => sumOf(rows.map((row) => row[column] ?? 0));
  const totals = {
    periodDebit: sumIn("periodDebit"),
    periodCredit: sumIn("periodCredit"),
    closingDebit: sumIn("closingDebit"),
    closingCredit: sumIn("closingCredit"),
  };
  // Both pairs must match. A null difference also counts as not balanced.
  const balanced =
    difference(totals.periodDebit, totals.periodCredit) === 0 &&
    difference(totals.closingDebit, totals.closingCredit) === 0;
  return { ...totals, balanced };
}
