/**
 * Holds the paths of the finance screens and builds links to them. The plain entries are finished
 * paths, while the functions insert an id. The link builders below pass their values through
 * `financeHref`, or directly through `cleaned`, so that empty parameters never reach the router.
 * Paths here must match the routes listed for the finance stack, or a link leads nowhere.
 */
export const FINANCE_ROUTES = {
  home: "/finance",
  accounts: "/finance/accounts",
  account: (id: string) => `/finance/account/${id}`,
  cheques: "/finance/cheques",
  cheque: (id: string) => `/finance/cheque/${id}`,
  recordTransfer: "/finance/record-transfer",
  parties: "/finance/parties",
  party: (id: string) => `/finance/party/${id}`,
  activity: "/finance/activity",
  documents: "/finance/documents",
  voucher: (id: string) => `/finance/voucher/${id}`,
  expense: (id: string) => `/finance/expense/${id}`,
  transfer: (id: string) => `/finance/transfer/${id}`,
  purchase: (id: string) => `/finance/purchase/${id}`,
  approvals: "/finance/approvals",
  approval: (id: string) => `/finance/approval/${id}`,
  recordVoucher: "/finance/record-voucher",
  recordExpense: "/finance/record-expense",
  recordPurchase: "/finance/record-purchase",
  reports: "/finance/reports",
  profitLoss: "/finance/reports/profit-loss",
  balanceSheet: "/finance/reports/balance-sheet",
  cashForecast: "/finance/reports/cash-forecast",
  aging: "/finance/reports/aging",
  salesReport: "/finance/reports/sales",
  vatReport: "/finance/reports/vat",
  accounting: "/finance/accounting",
  journal: "/finance/journal",
  journalEntry: (id: string) => `/finance/journal/${id}`,
  chart: "/finance/chart",
  glAccount: (id: string) => `/finance/gl/${id}`,
  trialBalance: "/finance/trial-balance",
} as const;

/**
 * `ReportKey` is derived from these keys, so a report added here is at once accepted by
 * `reportHref`.
 */
const REPORT_PATHS = {
  "profit-loss": FINANCE_ROUTES.profitLoss,
  "balance-sheet": FINANCE_ROUTES.balanceSheet,
  "cash-forecast": FINANCE_ROUTES.cashForecast,
  aging: FINANCE_ROUTES.aging,
  sales: FINANCE_ROUTES.salesReport,
  vat: FINANCE_ROUTES.vatReport,
};

export type ReportKey = keyof typeof REPORT_PATHS;
export type VoucherDirection = "RECEIPT" | "PAYMENT";

type LinkParams = Record<string, string | number>;
/** A screen and its parameters, as the router's `push` takes them. */
export type FinanceLink = { pathname: string; params: LinkParams };

/** Returns the path without its leading "/", as `canOpen` expects it. */
export function routePathOf(link: string | { pathname: string }): string {
  // Only the first slash is removed: "/finance/reports/aging" becomes "finance/reports/aging". A
  // path without a leading slash stays as it is.
  return (typeof link === "string" ? link : link.pathname).replace(/^\//, "");
}

/**
 * Null, undefined and empty texts are dropped, but 0 and false are kept. For example, `{ status:
 * ["A", "B"], q: "" }` becomes `{ status: "A,B" }`. An empty list is dropped too, since it is
 * joined to an empty text before the last filter runs.
 */
export function financeHref(pathname: string, values: Record<string, unknown> = {}): FinanceLink {
  return { pathname, params: cleaned(values) };
}

/**
 * Without a party or method, the link carries just the direction, and the form has to ask for the
 * rest.
 */
export function recordVoucherHref(
  direction: VoucherDirection,
  partyId?: string | null,
  { method }: { method?: string } = {},
): FinanceLink {
  return financeHref(FINANCE_ROUTES.recordVoucher, { direction, partyId, method });
}

export function recordTransferHref(fromAccountId?: string | null): FinanceLink {
  return financeHref(FINANCE_ROUTES.recordTransfer, { fromAccountId });
}

/**
 * `type` comes after the spread, so it replaces a `type` in `filters`. This holds even for null or
 * undefined, in which case the link has no type at all.
 */
export function documentsHref(type?: string | null, filters: Record<string, unknown> = {}): FinanceLink {
  return financeHref(FINANCE_ROUTES.documents, { ...filters, type });
}

export function approvalsHref(status?: string | null): FinanceLink {
  return financeHref(FINANCE_ROUTES.approvals, { status });
}

export function chequesHref(filters: Record<string, unknown> = {}): FinanceLink {
  return financeHref(FINANCE_ROUTES.cheques, filters);
}

export function reportHref(report: ReportKey, values?: Record<string, unknown>): FinanceLink {
  return financeHref(REPORT_PATHS[report], values);
}

export function journalHref(filters: Record<string, unknown> = {}): FinanceLink {
  return financeHref(FINANCE_ROUTES.journal, filters);
}

/**
 * Uses the route pattern as `pathname` and passes the id as a parameter, unlike
 * `FINANCE_ROUTES.glAccount`, which puts it in the path. `routePathOf` therefore returns
 * "finance/gl/[accountId]" for this link. The id is added after the cleaned filters, so a filter
 * of the same name cannot replace it.
 */
export function glAccountHref(accountId: string, filters: Record<string, unknown> = {}): FinanceLink {
  return { pathname: "/finance/gl/[accountId]", params: { ...cleaned(filters), accountId } };
}

/** Joins lists with commas, as route parameters store them, and leaves out empty values. */
function cleaned(values: Record<string, unknown>): LinkParams {
  return Object.fromEntries(
    Object.entries(values)
      .filter(([, value]) => value !== undefined && value !== null)
      .map(([name, value]) => [name, Array.isArray(value) ? value.join(",") : value])
      .filter(([, value]) => value !== ""),
  );
}
