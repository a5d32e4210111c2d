import type { PermissionKey } from "@/domain/access/permission-records";

/** Who may open a route: "open" means everyone, a list means users with any one of these permissions. */
type RouteRule = "open" | readonly PermissionKey[];
type Rules = Record<string, RouteRule>;

const TREASURY_AND_EXPENSES = ["treasury.view", "expenses.view"] as const;
const PURCHASES = ["expenses.view", "parties.view", "inventory.documents"] as const;
/** Includes the permissions to record, because users may view and withdraw the approval requests they have made. */
const APPROVALS = ["finance.approve", "treasury.record", "expenses.record", "inventory.documents"] as const;
const TERMINAL_WORK = [
  "payments.terminals.use",
  "payments.terminals.reconcile",
  "payments.terminals.manage",
] as const;
const SITE = ["website.pages", "website.theme", "website.seo"] as const;
const SALES_REPORT = ["reports.sales.performance", "reports.sales.breakdown"] as const;

const financialReports: Rules = {
  "reports/profit-loss": ["reports.financial.profit_loss"],
  "reports/balance-sheet": ["reports.financial.balance_sheet"],
  "reports/cash-forecast": ["reports.treasury.cash_forecast"],
  "reports/aging": ["reports.parties.aging"],
  "reports/sales": SALES_REPORT,
  "reports/vat": ["reports.financial.ledger", "reports.financial.profit_loss"],
};
const books: Rules = {
  "journal/index": ["reports.financial.journal"],
  "journal/[entryId]": ["reports.financial.journal"],
  chart: ["reports.financial.account_review", "reports.financial.ledger"],
  "gl/[accountId]": ["reports.financial.ledger", "reports.financial.account_review"],
  "trial-balance": ["reports.financial.trial_balance"],
};

/**
 * Who may open which route. The keys are the names in the route tree. The first match for a path wins, so a route with
 * a fixed segment must come before one with a parameter in the same position.
 */
export const ROUTE_ACCESS: Rules = {
  index: "open",
  onboarding: "open",
  "setup-chat": "open",
  about: "open",
  account: "open",
  notifications: "open",
  sandbox: "open",
  "dev/ota": "open",
  "dev/server": "open",

  "(tabs)": "open",
  "(tabs)/dashboard": "open",
  "(tabs)/studio": ["studio.view"],
  "(tabs)/manage": [
    "products.view",
    "orders.view",
    "payments.terminals.manage",
    "settings.branches",
    "customers.view",
    "inventory.view",
    "suppliers.view",
  ],
  "(tabs)/assistant": ["chat.use"],
  "(tabs)/orders": ["orders.view"],

  ...folder("chat", {
    "document/order/[orderId]": ["orders.view"],
    "document/invoice/[invoiceId]": ["orders.view"],
    "document/purchase/[invoiceId]": PURCHASES,
    "document/inventory/[documentId]": ["inventory.view"],
    "[chatId]": ["chat.use"],
  }),

  order: ["orders.create"],
  "orders/deposits": ["orders.view"],
  "orders/installments": ["installments.view"],
  "orders/online/index": ["orders.view"],
  "orders/online/[orderId]": ["orders.view"],
  "orders/open-balances": ["orders.view"],
  "orders/[orderId]/index": ["orders.view"],
  "orders/[orderId]/return": ["payments.refund", "pos.return"],
  "installments/[planId]": ["installments.view"],
  ...folder("invoice", {
    index: ["orders.create"],
    "[invoiceId]/index": ["orders.view"],
    "[invoiceId]/edit": ["orders.create"],
  }),

  ...folder("product", {
    index: ["products.create"],
    "[productId]/index": ["products.view"],
    "[productId]/locations": ["inventory.view"],
  }),
  "product-enrichments": ["products.content"],
  category: ["products.categories"],
  "category/[categoryId]": ["products.categories"],
  unit: ["products.create", "products.edit"],
  "unit/[unitId]": ["products.create", "products.edit"],
  currency: ["settings.currencies"],
  "currency/[currencyId]": ["settings.currencies"],
  branch: ["settings.branches"],
  "branch/[branchId]": ["settings.branches"],

  "inventory/expiry": ["inventory.view"],
  "inventory/location-scan": ["inventory.view"],
  "inventory/low-stock": ["inventory.view"],
  "inventory/reorder": ["inventory.view"],
  ...folder("inventory-document", {
    index: ["inventory.documents", "inventory.stock_adjust"],
    "stock/[stockDocumentId]": ["inventory.view"],
    "[documentId]/index": ["inventory.view"],
    "[documentId]/edit": ["inventory.documents"],
  }),

  ...folder("customer", {
    index: ["customers.edit"],
    "[customerId]/index": ["customers.view"],
  }),
  ...folder("supplier", {
    index: ["suppliers.create"],
    "[supplierId]/index": ["suppliers.view"],
  }),
  conversations: ["conversations.view"],

  ...folder(
    "finance",
    {
      accounts: ["treasury.view"],
      "account/[accountId]": ["treasury.view"],
      parties: ["parties.view"],
      "party/[partyId]": ["parties.view"],
      cheques: ["cheques.view"],
      "cheque/[chequeId]": ["cheques.view"],
      activity: TREASURY_AND_EXPENSES,
      documents: TREASURY_AND_EXPENSES,
      "voucher/[voucherId]": ["treasury.view"],
      "expense/[expenseId]": ["expenses.view"],
      "transfer/[transferId]": ["treasury.view"],
      "purchase/[invoiceId]": PURCHASES,
      approvals: APPROVALS,
      "approval/[approvalId]": APPROVALS,
      "reports/index": union(financialReports),
      ...financialReports,
      accounting: union(books),
      ...books,
      "record-voucher": ["treasury.record"],
      "record-expense": ["expenses.record"],
      "record-purchase": ["expenses.record", "inventory.documents"],
      "record-transfer": ["treasury.record"],
    },
    ["dashboard.view"],
  ),
  "purchase-order": ["expenses.record", "inventory.documents"],

  ...folder("bank-terminals", {
    index: ["payments.terminals.manage"],
    detail: ["payments.terminals.manage"],
    edit: ["payments.terminals.manage"],
    pending: TERMINAL_WORK,
    attempt: TERMINAL_WORK,
    checkout: TERMINAL_WORK,
    refund: ["payments.refund", ...TERMINAL_WORK],
  }),
  "settings/payment-methods": ["payments.methods"],

  studio: ["studio.view"],
  "studio/flow": ["studio.view"],
  "studio/editor": ["studio.view"],
  "studio/batch/index": ["studio.create"],
  "studio/run/[runId]": ["studio.view"],
  "studio/batch/[batchId]": ["studio.view"],
  gallery: ["products.view", "chat.use", "website.blog", ...SITE],
  ...folder("capture", {
    index: ["products.create"],
    camera: ["products.create"],
    result: ["products.create"],
    publish: SITE,
  }),
};

/**
 * Returns the rules for a route folder and its screens. The folder's rule is checked before a screen's, so it admits
 * everyone who may open at least one of the screens. If the folder's index page links to the screens but also shows
 * other data, pass the permissions for that data as `home`. The folder and its index page are then open to users with
 * one of these permissions, and to everyone who may open a screen.
 */
function folder(name: string, screens: Rules, home?: readonly PermissionKey[]): Rules {
  const whole = union(home ? { home, ...screens } : screens);
  const rules: Rules = { [name]: whole };
  if (home) rules[`${name}/index`] = whole;
  for (const [screen, rule] of Object.entries(screens)) rules[`${name}/${screen}`] = rule;
  return rules;
}

function union(rules: Rules): RouteRule {
  const all = Object.values(rules);
  return all.includes("open") ? "open" : [...new Set((all as PermissionKey[][]).flat())];
}

const byName = new Map(
  Object.entries(ROUTE_ACCESS).map(([name, rule]) => [withoutParameterNames(name), rule]),
);

/**
 * Returns the rule for a route name, whatever its parameters are called. If the name is not listed, tries it with a
 * final "index" added or removed.
 */
export function resolveRouteAccess(routeName: string): RouteRule | undefined {
  const name = withoutParameterNames(routeName);
  return byName.get(name) ?? byName.get(`${name}/index`) ?? byName.get(name.replace(/\/index$/, ""));
}

function withoutParameterNames(routeName: string): string {
  return routeName.replace(/\[[^\]]*\]/g, "[]");
}

/**
 * Returns the rule for a path such as "/orders/12". Tries the path with a final "index" first, so
 * "/orders/installments" gets the rule of "orders/[orderId]/index". An unlisted path has the rule of its nearest listed
 * parent.
 */
export function matchHref(href: string): RouteRule | undefined {
  const segments = href.split(/[?#]/)[0].split("/").filter(Boolean);
  const shorter = segments.map((_, index) => segments.slice(0, segments.length - index));
  for (const candidate of [[...segments, "index"], ["(tabs)", ...segments], ...shorter]) {
    const match = Object.entries(ROUTE_ACCESS).find(([name]) => matches(name.split("/"), candidate));
    if (match) return match[1];
  }
  return undefined;
}

function matches(name: string[], segments: string[]): boolean {
  return (
    name.length === segments.length &&
    name.every((segment, index) => segment.startsWith("[") || segment === segments[index])
  );
}
