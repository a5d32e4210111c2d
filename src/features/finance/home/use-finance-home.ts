import { useState } from "react";
import { isForbidden } from "@/core/http/reply";
import { useCurrencySettings } from "@/money/currency-settings";
import { type FinancePeriod, useFinanceDashboard } from "../core/dashboard-api";
import { useMoneyAccounts } from "../treasury/accounts/api";
import { useRecentActivity } from "../treasury/activity/api";
import { useApprovalCount } from "../treasury/approvals/api";
import { useCheques } from "../treasury/cheques/api";
import { hasFinance, useFinanceAccess } from "./use-finance-access";

const CHEQUES_SHOWN = 3;
const ACTIVITIES_SHOWN = 5;

/** Fetches the data of the finance home, as far as the user may see it. `refresh` refetches all of it. */
export function useFinanceHome() {
  const access = useFinanceAccess();
  const [period, setPeriod] = useState<FinancePeriod>("month");
  const [isRefreshing, setIsRefreshing] = useState(false);

  // The finance layout already loads the currency; this call keeps the screen independent of it.
  useCurrencySettings();
  const summary = useFinanceDashboard(period, { enabled: access.dashboard });
  const money = useMoneyAccounts({ enabled: access.treasury });
  const cheques = useCheques("due_week", { pageSize: CHEQUES_SHOWN, enabled: access.cheques });
  const activity = useRecentActivity(ACTIVITIES_SHOWN);
  const approvals = useApprovalCount({ enabled: access.routes.approvals });

  const refresh = async () => {
    setIsRefreshing(true);
    await Promise.allSettled([
      access.dashboard && summary.refetch(),
      access.treasury && money.refetch(),
      access.cheques && cheques.refetch(),
      access.activity && activity.refetch(),
      access.routes.approvals && approvals.refetch(),
    ]);
    setIsRefreshing(false);
  };

  // True if the service denies access to both the key figures and the balances, although the permissions that the app
  // has loaded allow both, for example because a manager has revoked them since. Once the app has reloaded the
  // permissions, the page shows what the user may still see.
  const isRefused =
    access.dashboard && access.treasury && isForbidden(summary.error) && isForbidden(money.error);
  return {
    access,
    period,
    setPeriod,
    summary,
    money,
    cheques,
    activity,
    approvals,
    isRefreshing,
    refresh,
    hasNoAccess: isRefused || !hasFinance(access),
  };
}

export type FinanceHome = ReturnType<typeof useFinanceHome>;
