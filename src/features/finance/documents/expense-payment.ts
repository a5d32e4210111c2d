/*
 * Captions an expense by how much of it is paid, decides whether it can be paid, and turns the
 * payment form into a request. The checks read amounts through `parseMoney`. The form builder
 * takes the payment method from the account type and works out the amount error and the account
 * error in one pass, so both can be shown together.
 */
import type { ExpenseDocument } from "@/domain/accounting/document-records";
import { parseMoney } from "@/domain/accounting/money-values";
import type { MoneyAccount, MoneyAccountType, MoneyValue } from "@/domain/accounting/records";
import { amountError, buildResult, effectiveDateFor, type FormBuildResult } from "./record-form";
import type { ExpensePayment } from "./requests";

/**
 * Says how far a posted expense on credit has been paid. Undefined for other expenses, and if the remaining amount is
 * unreadable.
 */
export function expensePaymentCaption(expense: ExpenseDocument): string | undefined {
  if (!expense.isCredit || expense.status !== "POSTED") return undefined;
  const remaining = parseMoney(expense.remaining);
  if (remaining <= 0) return "تسویه‌شده";
  // Reached only if `remaining` is NaN, which fails both comparisons. Without this line such an
  // expense would be captioned as partly paid or unpaid.
  if (!(remaining > 0)) return undefined;
  return parseMoney(expense.paidAmount) > 0 ? "پرداخت جزئی" : "پرداخت‌نشده";
}

export function canPayExpense({ kind, isCredit, status, remaining }: ExpenseDocument): boolean {
  return kind === "EXPENSE" && isCredit && status === "POSTED" && parseMoney(remaining) > 0;
}

export function payMethodForAccount(type: MoneyAccountType): ExpensePayment["method"] | null {
  if (type === "CASHBOX" || type === "PETTY_CASH") return "CASH";
  return type === "BANK" ? "BANK_TRANSFER" : null;
}

type PaymentForm = {
  amount: number;
  remaining: MoneyValue;
  account?: Pick<MoneyAccount, "id" | "type"> | null;
  daysAgo: number;
};

/** Returns the payment to send, or the errors by field. */
export function buildPayExpenseInput(
  { amount, remaining, account, daysAgo }: PaymentForm,
  now: Date = new Date(),
): FormBuildResult<ExpensePayment, "amount" | "account"> {
  const method = account ? payMethodForAccount(account.type) : null;
  // Paying exactly the rest is allowed: with 300 remaining, 300 passes and 301 is refused. A
  // message from `amountError` takes precedence over this one.
  const exceeds = amount > parseMoney(remaining);
  const errors = {
    amount: amountError(amount) ?? (exceeds ? "مبلغ از ماندهٔ این هزینه بیشتر است." : undefined),
    account: accountError(account, method),
  };
  // `accountError` has a message in both of these cases, so this failure comes with a reason.
  if (!account || !method) return { ok: false, errors };
  const effectiveDate = effectiveDateFor(daysAgo, now);
  return buildResult(errors, () => ({
    method,
    financialAccountId: account.id,
    amount,
    ...(effectiveDate && { effectiveDate }),
  }));
}

function accountError(account: PaymentForm["account"], method: string | null): string | undefined {
  if (!account) return "از کجا پرداخت شد؟ صندوق یا بانک را انتخاب کنید.";
  return method ? undefined : "از این حساب نمی‌شود پرداخت کرد.";
}
