import { requireInteger } from "@/domain/accounting/whole-numbers";
import { toLatinDigits } from "@/domain/text/digits";

/** The maximum number of days between a bank statement line and a matching ledger entry. */
export const DEFAULT_MATCH_WINDOW_DAYS = 3;
export const MATCH_SCORE_WEIGHTS = { amount: 40, date: 25, reference: 35 };
export const STRONG_MATCH_SCORE = 80;

const SHORTEST_REFERENCE = 4;

/**
 * Removes separators and leading zeros, and converts the rest to Latin digits and lower case, because each bank writes
 * the same reference number differently.
 */
export function normalizeBankReference(reference: string | null | undefined): string {
  return toLatinDigits(reference ?? "")
    .toLowerCase()
    .replace(/[^0-9a-z]/g, "")
    .replace(/^0+(?=[0-9])/, "");
}

/** Whether one reference contains the other, because some banks add a prefix. Very short references never match. */
export function bankReferencesMatch(
  first: string | null | undefined,
  second: string | null | undefined,
): boolean {
  const [a, b] = [first, second].map(normalizeBankReference);
  if (Math.min(a.length, b.length) < SHORTEST_REFERENCE) return false;
  return a.includes(b) || b.includes(a);
}

/** Returns 0 to 100. The score is 0 if the amounts differ or the dates are more than `windowDays` apart. */
export function bankMatchScore({
  amountEqual,
  dayDiff,
  windowDays,
  referenceMatch,
}: {
  amountEqual: boolean;
  dayDiff: number;
  windowDays: number;
  referenceMatch: boolean;
}): number {
  const days = Math.abs(dayDiff);
  if (!amountEqual || days > windowDays) return 0;
  const { amount, date, reference } = MATCH_SCORE_WEIGHTS;
  const nearness = Math.round(date * (1 - days / (windowDays + 1)));
  return Math.min(amount + nearness + (referenceMatch ? reference : 0), 100);
}

export interface ReconciliationInput {
  statementBalance: number;
  ledgerBalance: number;
  /** Totals of the ledger entries that are not on the bank statement yet. */
  ledgerUnmatchedDebit: number;
  ledgerUnmatchedCredit: number;
  /** Totals of the bank statement lines that have no ledger entry. */
  statementUnmatchedDebit: number;
  statementUnmatchedCredit: number;
  statementIgnoredDebit: number;
  statementIgnoredCredit: number;
}

/** Adjusts each balance for entries that only the other side has. The account is reconciled if `difference` is 0. */
export function reconciliationIdentity(input: ReconciliationInput) {
  for (const [name, amount] of Object.entries(input)) requireInteger(name, amount);
  const adjustedStatementBalance =
    input.statementBalance + input.ledgerUnmatchedDebit - input.ledgerUnmatchedCredit;
  const adjustedLedgerBalance =
    input.ledgerBalance +
    input.statementUnmatchedCredit -
    input.statementUnmatchedDebit +
    input.statementIgnoredCredit -
    input.statementIgnoredDebit;
  return {
    adjustedStatementBalance,
    adjustedLedgerBalance,
    difference: adjustedStatementBalance - adjustedLedgerBalance,
  };
}
