import type { TrialBalanceAmounts } from "@/domain/accounting/ledger-records";
import { parseMoney, sumMoney } from "@/domain/accounting/money-values";

/** Above zero on the debit side. */
export function trialRowBalance(row: Pick<TrialBalanceAmounts, "closingDebit" | "closingCredit">): number {
  return parseMoney(row.closingDebit) - parseMoney(row.closingCredit);
}

export function rowsWithBalance<Row extends Pick<TrialBalanceAmounts, "closingDebit" | "closingCredit">>(
  rows: readonly Row[],
): Row[] {
  return rows.filter((row) => trialRowBalance(row) !== 0);
}

export function trialBalanceTotals(rows: readonly Partial<TrialBalanceAmounts>[]) {
  const sumOf = (column: keyof TrialBalanceAmounts) => sumMoney(rows.map((row) => row[column]));
  const totals = {
    periodDebit: sumOf("periodDebit"),
    periodCredit: sumOf("periodCredit"),
    closingDebit: sumOf("closingDebit"),
    closingCredit: sumOf("closingCredit"),
  };
  const balanced = totals.periodDebit === totals.periodCredit && totals.closingDebit === totals.closingCredit;
  return { ...totals, balanced };
}
