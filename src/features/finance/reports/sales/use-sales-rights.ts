/*
 * Combines single permissions into one flag for each part of the report.
 */
import { usePermissions } from "@/core/access/permission-checks";
import type { PermissionKey } from "@/domain/access/permission-records";

/** Which parts of the sales report the user may see. */
export function useSalesRights() {
  const { can, unknown } = usePermissions();
  // While the permissions are `unknown`, each key counts as held, so no part is hidden on that
  // account.
  const holds = (key: PermissionKey) => unknown || can(key);
  const performance = holds("reports.sales.performance");
  const amounts = holds("sales.view_amounts");
  return {
    amounts,
    cost: holds("products.view_cost"),
    profit: performance && holds("products.view_profit"),
    returns: performance && amounts,
    breakdown: holds("reports.sales.breakdown"),
  };
}

export type SalesRights = ReturnType<typeof useSalesRights>;
