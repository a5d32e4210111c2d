/*
 * Reads and records expenses, and looks up the accounts they can be booked to. Each function
 * follows the same path: it builds a query or body, calls the endpoint through `api`, and hands
 * the result to `readReply` with a Persian message and a reader for the payload. Recording also
 * goes through `toRecordResult`, which receives the server's message as well.
 */
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { record, rows } from "@/core/http/shape";
import type { ExpenseDocument, ExpenseKind } from "@/domain/accounting/document-records";
import { readPage } from "../paging";
import { type DocumentFilters, documentsQuery, financeQuery } from "../query";
import { readOneExpense } from "../readers";
import { toRecordResult } from "../record-result";

export async function listExpenses(filters: DocumentFilters) {
  const result = await api.v0.expenses.get({ query: documentsQuery(filters) });
  return readReply(result, "خطا در دریافت هزینه‌ها", readPage(readOneExpense)).payload;
}

/** An account for expenses or other income, from the chart of accounts. */
export type ExpenseAccount = { id: string; code: string; name: string };

/**
 * `Account` is only a compile-time claim by the caller. Without an argument the function asks for
 * expense accounts, with no search text.
 */
export async function listExpenseAccounts<Account extends object = ExpenseAccount>({
  kind = "EXPENSE",
  q,
}: {
  kind?: ExpenseKind;
  q?: string;
} = {}) {
  const query = financeQuery({ kind, q });
  const result = await api.v0.expenses.accounts.get({ query });
  return readReply(result, "خطا در دریافت سرفصل هزینه‌ها", record<{ items: Account[] }>({ items: rows() }))
    .payload.items;
}

/**
 * The description is trimmed before it is sent. `top` may be absent or null, so callers must
 * handle an answer without a suggestion.
 */
export async function suggestExpenseAccount<Account extends object = ExpenseAccount>(
  description: string,
  kind: ExpenseKind = "EXPENSE",
) {
  const query = financeQuery({ description: description.trim(), kind });
  const result = await api.v0.expenses["suggest-account"].get({ query });
  return readReply(result, "پیشنهاد سرفصل انجام نشد", record<{ top?: Account | null }>()).payload;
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

/**
 * A retry must pass the same `idempotencyKey`, because the server tells a repeat from a new
 * expense by it. Null and empty optional fields become undefined, which JSON leaves out, but
 * `amount` is sent even if it is 0.
 */
export async function recordExpense(input: ExpenseInput, idempotencyKey: string) {
  const { kind, accountId, amount, paidFromAccountId, partyId, description, effectiveDate } = input;
  const result = await api.v0.expenses.record.post({
    kind,
    accountId,
    amount,
    paidFromAccountId: paidFromAccountId || undefined,
    partyId: partyId || undefined,
    description: description || undefined,
    effectiveDate: effectiveDate || undefined,
    idempotencyKey,
  });
  const { payload, message } = readReply(result, "ثبت هزینه انجام نشد", record<Record<string, unknown>>());
  return toRecordResult<ExpenseDocument>(payload, message, "document");
}
