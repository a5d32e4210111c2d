import { requireInteger } from "@/domain/accounting/whole-numbers";
import { toLatinDigits } from "@/domain/text/digits";

/** Days between a line of the statement and an entry of the books that may still belong together. */
export const DEFAULT_MATCH_WINDOW_DAYS = 3;
export const MATCH_SCORE_WEIGHTS = { amount: 40, date: 25, reference: 35 };
export const STRONG_MATCH_SCORE = 80;

const SHORTEST_REFERENCE = 4;

/** Banks pad, group and prefix the same number in their own ways. */
export function normalizeBankReference(reference: string | null | undefined): string {
  return toLatinDigits(reference ?? "")
    .toLowerCase()
    .replace(/[^0-9a-z]/g, "")
    .replace(/^0+(?=[0-9])/, "");
}

export function bankReferencesMatch(
  first: string | null | undefined,
  second: string | null | undefined,
): boolean {
  const [a, b] = [first, second].map(normalizeBankReference);
  if (Math.min(a.length, b.length) < SHORTEST_REFERENCE) return false;
  return a.includes(b) || b.includes(a);
}

/** From 0 to 100. Other amounts or days too far apart never match. */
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
  /** Entries of the books that the bank has not shown yet. */
  ledgerUnmatchedDebit: number;
  ledgerUnmatchedCredit: number;
  /** Lines of the statement that the books do not have. */
  statementUnmatchedDebit: number;
  statementUnmatchedCredit: number;
  statementIgnoredDebit: number;
  statementIgnoredCredit: number;
}

/** Both balances with what the other side lacks; without a difference the account is reconciled. */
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
