import { type DateInput, dateFromUtcDayNumber, utcDayNumber } from "@/domain/accounting/utc-days";
import {
  balanceSides,
  requireInteger,
  requireNonNegative,
  roundDivide,
} from "@/domain/accounting/whole-numbers";

/** Returns the average due date, weighted by amount, or null if the amounts add up to 0. */
export function rasDate(items: readonly { amount: number; dueDate: DateInput }[]): Date | null {
  const due = items.map(({ amount, dueDate }) => {
    requireNonNegative("amount", amount);
    return { amount, day: utcDayNumber(dueDate) };
  });
  const total = due.reduce((sum, { amount }) => sum + amount, 0);
  if (total === 0) return null;
  const first = Math.min(...due.map(({ day }) => day));
  const weighted = due.reduce((sum, { amount, day }) => sum + amount * (day - first), 0);
  requireInteger("weighted", weighted);
  return dateFromUtcDayNumber(first + roundDivide(weighted, total));
}

export const TRIAL_BALANCE_COLUMN_TITLES = {
  priorDebit: "گردش قبل از دوره – بدهکار",
  priorCredit: "گردش قبل از دوره – بستانکار",
  openingDebit: "ماندهٔ ابتدای دوره – بدهکار",
  openingCredit: "ماندهٔ ابتدای دوره – بستانکار",
  periodDebit: "گردش دوره – بدهکار",
  periodCredit: "گردش دوره – بستانکار",
  closingDebit: "مانده – بدهکار",
  closingCredit: "مانده – بستانکار",
};

export type TrialBalanceColumn = keyof typeof TRIAL_BALANCE_COLUMN_TITLES;

/** Each column is shown only in trial balances that have at least this many columns. */
const SHOWN_FROM: Record<TrialBalanceColumn, number> = {
  priorDebit: 8,
  priorCredit: 8,
  openingDebit: 6,
  openingCredit: 6,
  periodDebit: 4,
  periodCredit: 4,
  closingDebit: 0,
  closingCredit: 0,
};

/** `count` is 2, 4, 6 or 8. */
export function trialBalanceColumns(count: number): { key: TrialBalanceColumn; title: string }[] {
  return (Object.keys(TRIAL_BALANCE_COLUMN_TITLES) as TrialBalanceColumn[])
    .filter((key) => count >= SHOWN_FROM[key])
    .map((key) => ({ key, title: TRIAL_BALANCE_COLUMN_TITLES[key] }));
}

export interface TrialBalanceRowInput {
  columns: number;
  openingDebit?: number;
  openingCredit?: number;
  periodDebit: number;
  periodCredit: number;
  /** Turnover before the period, already included in the opening balance. */
  priorDebit?: number;
  priorCredit?: number;
}

export function trialBalanceRow({
  columns,
  openingDebit = 0,
  openingCredit = 0,
  periodDebit,
  periodCredit,
  priorDebit = 0,
  priorCredit = 0,
}: TrialBalanceRowInput): Partial<Record<TrialBalanceColumn, number>> {
  const given = { openingDebit, openingCredit, periodDebit, periodCredit, priorDebit, priorCredit };
  for (const [name, amount] of Object.entries(given)) requireNonNegative(name, amount);

  const opening = balanceSides(openingDebit - openingCredit);
  const closing = balanceSides(openingDebit - openingCredit + periodDebit - periodCredit);
  const amounts: Record<TrialBalanceColumn, number> = {
    priorDebit,
    priorCredit,
    openingDebit: opening.debit,
    openingCredit: opening.credit,
    periodDebit,
    periodCredit,
    closingDebit: closing.debit,
    closingCredit: closing.credit,
  };
  return Object.fromEntries(trialBalanceColumns(columns).map(({ key }) => [key, amounts[key]]));
}

export interface ShiftCashInput {
  startingCash: number;
  cashSales: number;
  cashIn: number;
  cashRefunds: number;
  cashOut: number;
}

/** Returns the cash that should be in the drawer; negative if more went out than was there. */
export function expectedShiftCash(input: ShiftCashInput): number {
  const { startingCash, cashSales, cashIn, cashRefunds, cashOut } = input;
  const amounts = { startingCash, cashSales, cashIn, cashRefunds, cashOut };
  for (const [name, amount] of Object.entries(amounts)) requireNonNegative(name, amount);
  return startingCash + cashSales + cashIn - cashRefunds - cashOut;
}

/** Returns the VAT owed to the tax office; a negative result is a credit with the tax office. */
export function vatNet({ vatPayable, vatReceivable }: { vatPayable: number; vatReceivable: number }): number {
  requireInteger("vatPayable", vatPayable);
  requireInteger("vatReceivable", vatReceivable);
  return vatPayable - vatReceivable;
}

export interface CreditLimitResult {
  status: "NO_LIMIT" | "WITHIN" | "EXCEEDED";
  /** The balance including the new credit. */
  projected: number;
  excess: number;
  /** The credit that was still available before the new credit; null without a limit. */
  available: number | null;
}

export function creditLimitCheck({
  balance,
  newCredit,
  creditLimit,
}: {
  balance: number;
  newCredit: number;
  creditLimit: number | null;
}): CreditLimitResult {
  requireInteger("balance", balance);
  requireNonNegative("newCredit", newCredit);
  const projected = balance + newCredit;
  if (creditLimit === null) return { status: "NO_LIMIT", projected, excess: 0, available: null };
  requireNonNegative("creditLimit", creditLimit);
  const excess = Math.max(projected - creditLimit, 0);
  return {
    status: excess > 0 ? "EXCEEDED" : "WITHIN",
    projected,
    excess,
    available: Math.max(creditLimit - balance, 0),
  };
}
