import type { ExpenseDocument, ExpenseKind } from "@/domain/accounting/document-records";
import { financeV0, unwrapEnvelope } from "../envelope";
import type { FinancePage } from "../paging";
import { financeQuery } from "../query";
import { toRecordResult } from "../record-result";
import type { PageWindow } from "./money-accounts";

export type ExpenseFilters = PageWindow & {
  kind?: ExpenseKind;
  partyId?: string;
  status?: string;
  q?: string;
};

export async function listExpenses({ kind, partyId, status, q, limit, offset }: ExpenseFilters = {}) {
  const query = financeQuery({ kind, partyId, status, q: q?.trim(), limit, offset });
  const result = await financeV0.expenses.get({ query });
  return unwrapEnvelope<FinancePage<ExpenseDocument>>(result, "خطا در دریافت هزینه‌ها").payload;
}

/** A heading of the chart of accounts under which expenses or incomes are booked. */
export type ExpenseAccount = { id: string; code: string; name: string };

export async function listExpenseAccounts<Account = ExpenseAccount>({
  kind = "EXPENSE",
  q,
}: {
  kind?: ExpenseKind;
  q?: string;
} = {}) {
  const query = financeQuery({ kind, q: q?.trim() });
  const result = await financeV0.expenses.accounts.get({ query });
  return unwrapEnvelope<{ items: Account[] }>(result, "خطا در دریافت سرفصل هزینه‌ها").payload.items;
}

export async function suggestExpenseAccount<Account = ExpenseAccount>(
  description: string,
  kind: ExpenseKind = "EXPENSE",
) {
  const query = financeQuery({ description: description.trim(), kind });
  const result = await financeV0.expenses["suggest-account"].get({ query });
  return unwrapEnvelope<{ top?: Account | null }>(result, "پیشنهاد سرفصل انجام نشد").payload;
}

export type ExpenseInput = {
  kind: ExpenseKind;
  accountId: string;
  amount: number;
  paidFromAccountId?: string | null;
  partyId?: string | null;
  description?: string;
  effectiveDate?: string;
};

export async function recordExpense(input: ExpenseInput, idempotencyKey: string) {
  const { kind, accountId, amount, paidFromAccountId, partyId, description, effectiveDate } = input;
  const result = await financeV0.expenses.record.post({
    kind,
    accountId,
    amount,
    paidFromAccountId: paidFromAccountId || undefined,
    partyId: partyId || undefined,
    description: description || undefined,
    effectiveDate: effectiveDate || undefined,
    idempotencyKey,
  });
  const { payload, message } = unwrapEnvelope(result, "ثبت هزینه انجام نشد");
  return toRecordResult<ExpenseDocument>(payload, message, "document");
}
