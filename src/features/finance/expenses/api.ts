import { keepPreviousData, useQuery } from "@tanstack/react-query";
import type { ExpenseKind } from "@/domain/accounting/document-records";
import { financeKeys } from "../core/keys";
import { listExpenseAccounts, suggestExpenseAccount } from "../core/requests/expenses";

const FRESH_MS = 300_000;
/** Shorter descriptions are too vague to suggest an account for. */
export const MIN_SUGGEST_LENGTH = 3;

/** An account in the chart of accounts that says what an expense was for. `generalName` names the account above it. */
export type ExpenseAccount = { id: string; name: string; generalName?: string | null };
export type ExpenseSuggestion = { accountId: string; name: string; generalName?: string | null };

type AccountOptions = { kind?: ExpenseKind; enabled?: boolean };

export function useExpenseAccounts(search = "", { kind = "EXPENSE", enabled = true }: AccountOptions = {}) {
  const q = search.trim();
  return useQuery({
    queryKey: [...financeKeys.expenseAccounts(q), kind],
    queryFn: () => listExpenseAccounts<ExpenseAccount>({ kind, q }),
    enabled,
    staleTime: FRESH_MS,
    placeholderData: keepPreviousData,
  });
}

/** Fetches the account that the service suggests for an expense with this description. */
export function useSuggestExpenseAccount(text: string, { enabled = true } = {}) {
  const description = text.trim();
  return useQuery({
    queryKey: financeKeys.expenseSuggestion(description),
    queryFn: () => suggestExpenseAccount<ExpenseSuggestion>(description),
    enabled: enabled && description.length >= MIN_SUGGEST_LENGTH,
    staleTime: FRESH_MS,
    retry: false,
  });
}
