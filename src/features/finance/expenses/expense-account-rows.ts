import type { ExpenseAccount, ExpenseSuggestion } from "./api";

export type ExpenseAccountRow = { account: ExpenseAccount; badge?: "suggested" | "recent" };

const MOST_RECENT = 3;

/** The ids of the accounts picked last, newest first. They are forgotten when the app restarts. */
let recentIds: readonly string[] = [];

export function rememberExpenseAccount(accountId: string) {
  recentIds = [accountId, ...recentIds.filter((id) => id !== accountId)].slice(0, MOST_RECENT);
}

/** Without a search, the suggested account and the recently picked ones come first. */
export function expenseAccountRows(
  accounts: readonly ExpenseAccount[],
  search: string,
  suggestion: ExpenseSuggestion | null | undefined,
): ExpenseAccountRow[] {
  if (search) return accounts.map((account) => ({ account }));
  const find = (id: string | undefined) => accounts.find((account) => account.id === id) ?? [];
  const suggested = [find(suggestion?.accountId)].flat();
  const recent = recentIds.flatMap(find).filter((account) => !suggested.includes(account));
  const rest = accounts.filter((account) => !suggested.includes(account) && !recent.includes(account));
  return [
    ...suggested.map((account) => ({ account, badge: "suggested" as const })),
    ...recent.map((account) => ({ account, badge: "recent" as const })),
    ...rest.map((account) => ({ account })),
  ];
}
