import type { ExpenseInput } from "../core/requests/expenses";
import { amountError, buildResult, type FormBuildResult, noteAndDay } from "../documents/record-form";

export interface ExpenseForm {
  amount: number;
  /** The account in the chart of accounts that says what the money was for. */
  accountId: string | null;
  /** True if the expense is owed to a creditor instead of paid now. */
  onCredit: boolean;
  paidFromAccountId: string | null;
  partyId: string | null;
  description?: string;
  daysAgo: number;
}

export type ExpenseField = "amount" | "account" | "party" | "paidFrom";
export type ExpenseRecordInput = ExpenseInput;

/** Returns the expense to send, or the errors of all invalid fields. */
export function buildExpenseInput(
  form: ExpenseForm,
  now: Date = new Date(),
): FormBuildResult<ExpenseRecordInput, ExpenseField> {
  const { amount, accountId, onCredit, paidFromAccountId, partyId } = form;
  const errors = {
    amount: amountError(amount),
    account: accountId ? undefined : "نوع هزینه را انتخاب کنید.",
    party: onCredit && !partyId ? "برای هزینهٔ نسیه، طلبکار را انتخاب کنید." : undefined,
    paidFrom: !onCredit && !paidFromAccountId ? "مشخص کنید از کدام صندوق یا بانک پرداخت شد." : undefined,
  };
  return buildResult(errors, () => ({
    kind: "EXPENSE",
    accountId: accountId ?? "",
    amount,
    ...(onCredit ? { partyId } : { paidFromAccountId }),
    ...noteAndDay(form.description, form.daysAgo, now),
  }));
}
