/*
 * Turns permissions and route access into one object of flags that the finance home reads.
 * Permissions decide which sections and figures appear, and route access decides which screens can
 * be opened from them. `hasFinance` then reduces the same object to a single answer for the page.
 */
import { useMemo } from "react";
import { usePermissions, useRouteAccess } from "@/core/access/permission-checks";
import type { PermissionKey } from "@/domain/access/permission-records";
import { FINANCE_ROUTES, routePathOf } from "../core/routes";
import { FINANCE_HOME_KPIS } from "./kpis";

/** Which parts of the finance home the user may see, and which screens the user may open from there. */
export function useFinanceAccess() {
  // `unknown` is true when the app cannot tell what the user holds, which the checks below treat
  // differently from a refusal.
  const { can, unknown } = usePermissions();
  const { canOpen } = useRouteAccess();
  // Keeps the same object until the access functions or `unknown` change, so consumers can depend
  // on its identity.
  return useMemo(() => {
    // Unknown permissions count as held, so sections are not hidden before the answer is there;
    // the service can still refuse the data, and the home handles that separately.
    const holds = (key: PermissionKey) => unknown || can(key);
    const opens = (route: string) => canOpen(routePathOf(route));
    // One screen serves two kinds of document, so its route check is combined with a permission
    // for each. A user with only "expenses.view" who may open the screen gets `expenseDocuments`
    // true and `treasuryDocuments` false.
    const documents = opens(FINANCE_ROUTES.documents);
    return {
      dashboard: holds("dashboard.view"),
      treasury: holds("treasury.view"),
      cheques: holds("cheques.view"),
      activity: holds("treasury.view") || holds("expenses.view"),
      kpis: FINANCE_HOME_KPIS.filter(({ permission }) => holds(permission)),
      routes: {
        recordVoucher: opens(FINANCE_ROUTES.recordVoucher),
        recordExpense: opens(FINANCE_ROUTES.recordExpense),
        recordPurchase: opens(FINANCE_ROUTES.recordPurchase),
        recordTransfer: opens(FINANCE_ROUTES.recordTransfer),
        accounts: opens(FINANCE_ROUTES.accounts),
        cheques: opens(FINANCE_ROUTES.cheques),
        treasuryDocuments: documents && holds("treasury.view"),
        expenseDocuments: documents && holds("expenses.view"),
        parties: opens(FINANCE_ROUTES.parties),
        aging: opens(FINANCE_ROUTES.aging),
        approvals: opens(FINANCE_ROUTES.approvals),
        reports: opens(FINANCE_ROUTES.reports),
        profitLoss: opens(FINANCE_ROUTES.profitLoss),
        cashForecast: opens(FINANCE_ROUTES.cashForecast),
        journal: opens(FINANCE_ROUTES.journal),
        chart: opens(FINANCE_ROUTES.chart),
        trialBalance: opens(FINANCE_ROUTES.trialBalance),
      },
    };
  }, [can, unknown, canOpen]);
}

/** Whether the finance home has anything for this user. */
export const hasFinance = ({ treasury, dashboard, kpis, routes }: FinanceAccess) =>
  treasury || (dashboard && kpis.length > 0) || Object.values(routes).includes(true);

/**
 * Derived from the hook's result, so a new flag joins the type by itself. A new entry in `routes`
 * also counts in `hasFinance`, which accepts any route flag that is true.
 */
export type FinanceAccess = ReturnType<typeof useFinanceAccess>;
export type FinanceRouteFlags = FinanceAccess["routes"];
