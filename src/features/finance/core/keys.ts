/** Each key begins with `all`, so that invalidating `all` marks every finance query as stale. */
export const financeKeys = {
  all: ["finance"] as const,
  // `useFinanceDashboard` appends the day to this key. Invalidating the key as it stands still
  // reaches the figures of every day, because TanStack Query matches keys by their beginning.
  dashboard: (period: string) => ["finance", "dashboard", period] as const,
  // This is the beginning of the `account` and `accountLedger` keys, so invalidating it marks
  // those as stale too. A key moved out from under it would keep old data.
  accounts: () => ["finance", "accounts"] as const,
  account: (id: string) => ["finance", "accounts", "detail", id] as const,
  accountLedger: (id: string) => ["finance", "accounts", "ledger", id] as const,
  parties: () => ["finance", "parties"] as const,
  partyList: (view: string, q: string, limit: number) =>
    ["finance", "parties", "list", view, q, limit] as const,
  // The word before the id keeps the four kinds of data about one party apart in the cache.
  party: (id: string) => ["finance", "parties", "detail", id] as const,
  partyBalance: (id: string) => ["finance", "parties", "balance", id] as const,
  partyContracts: (id: string) => ["finance", "parties", "contracts", id] as const,
  partyStatement: (id: string) => ["finance", "parties", "statement", id] as const,
  cheques: () => ["finance", "cheques"] as const,
  chequeList: (view: string, pageSize: number) => ["finance", "cheques", "list", view, pageSize] as const,
  cheque: (id: string) => ["finance", "cheques", "detail", id] as const,
  activity: (limit: number) => ["finance", "activity", limit] as const,
  // Filters may be a new object on each render, since TanStack Query compares keys by content.
  vouchers: (filters: unknown) => ["finance", "vouchers", filters] as const,
  expenses: (filters: unknown) => ["finance", "expenses", filters] as const,
  approvals: () => ["finance", "approvals"] as const,
  approvalList: (filters: unknown, pageSize: number) =>
    ["finance", "approvals", "list", filters, pageSize] as const,
  // Lies under `approvals`, so the count goes stale together with the lists.
  approvalCount: () => ["finance", "approvals", "count"] as const,
  approval: (id: string) => ["finance", "approvals", "detail", id] as const,
  fiscalYears: () => ["finance", "fiscal-years"] as const,
  /** Keys of one area, such as "documents" or "reports". */
  area: (name: string, ...parts: unknown[]) => ["finance", name, ...parts] as const,
  // Parts of a key are compared whole, so invalidating `accounts` or an `expenses` key does not
  // reach this one.
  expenseAccounts: (q: string) => ["finance", "expense-accounts", q] as const,
  expenseSuggestion: (description: string) => ["finance", "expense-suggestion", description] as const,
};
