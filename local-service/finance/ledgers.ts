/*
 * Calculates the figures that follow the account hierarchy: the chart with balances, the accounts
 * above a given one, and the trial balance. Each of the two calculations with amounts passes an
 * `isUnder` filter to `movements`, so a parent account's figures include the lines of the accounts
 * below it.
 */
import type { TrialBalanceAmounts, TrialBalanceRow } from "@/domain/accounting/ledger-records";
import type { AccountLevel, ChartNode } from "@/domain/accounting/records";
import { balanceSides } from "@/domain/accounting/whole-numbers";
import type { IsoDay } from "@/domain/dates/jalali";
import { type Books, balanceOf, type EntryLine, movements } from "./books";
import { CHART, type LedgerAccount, ledgerAccount } from "./chart";

/** Returns a filter for lines of the account and all accounts below it, whose codes start with the account's code. */
export const isUnder =
  ({ code }: Pick<LedgerAccount, "code">) =>
  (line: EntryLine) =>
    ledgerAccount(line.accountId).code.startsWith(code);

/**
 * Starts at the accounts without a parent and calls itself with each id until an account has no
 * children. Balances cover all dates.
 */
export const chartTree = (books: Books, parentId: string | null = null): ChartNode[] =>
  CHART.filter((one) => one.parentId === parentId).map((account) => {
    const { id, code, name, level, nature } = account;
    return {
      id,
      code,
      name,
      level,
      nature,
      isPostable: level === "SUBSIDIARY",
      isActive: true,
      balance: { balance: balanceOf(movements(books, isUnder(account))) },
      children: chartTree(books, id),
    };
  });

/**
 * Returns the topmost account first and leaves out the account itself. If A contains B and B
 * contains C, C gives A, B. A top account gives an empty list.
 */
export const parentsOf = ({ parentId }: LedgerAccount): LedgerAccount[] => {
  const parent = CHART.find((one) => one.id === parentId);
  return parent ? [...parentsOf(parent), parent] : [];
};

/** Returns the totals, and a row for each account of this level that has entries up to the end of the period. */
export function trialBalance(books: Books, level: AccountLevel, from: IsoDay, to: IsoDay) {
  const rows = CHART.filter((account) => account.level === level).flatMap((account): TrialBalanceRow[] => {
    // Lines before the period are kept here because the closing balance needs them. With a debit
    // of 100 before `from` and a credit of 40 within the period, the period shows only the 40,
    // while the closing balance is 60.
    const until = movements(books, (line, entry) => isUnder(account)(line) && entry.effectiveDate <= to);
    if (until.length === 0) return [];
    const period = until.filter(({ entry }) => entry.effectiveDate >= from);
    const closing = balanceSides(balanceOf(until));
    return [
      {
        key: account.id,
        accountId: account.id,
        code: account.code,
        name: account.name,
        detailName: null,
        periodDebit: period.reduce((sum, { debit }) => sum + debit, 0),
        periodCredit: period.reduce((sum, { credit }) => sum + credit, 0),
        closingDebit: closing.debit,
        closingCredit: closing.credit,
      },
    ];
  });
  const total = (column: keyof TrialBalanceAmounts) =>
    rows.reduce((sum, row) => sum + Number(row[column]), 0);
  const totals = {
    periodDebit: total("periodDebit"),
    periodCredit: total("periodCredit"),
    closingDebit: total("closingDebit"),
    closingCredit: total("closingCredit"),
  };
  // Both pairs must match exactly, with no tolerance.
  const balanced = totals.periodDebit === totals.periodCredit && totals.closingDebit === totals.closingCredit;
  return { rows, totals, balanced };
}
