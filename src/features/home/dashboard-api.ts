import { type UseQueryOptions, useQuery } from "@tanstack/react-query";
import { GENERIC_ERROR_MESSAGE } from "@/core/errors";
import { api } from "@/core/http/api";
import { dashboardKeys } from "@/core/http/query-keys";
import { isRefused, readReply } from "@/core/http/reply";
import { amount, label, list, orNull, type Read, record, spare, text } from "@/core/http/shape";
import { queryClient } from "@/core/query-client";
import { useAuthStore } from "@/core/session/auth-store";
import { useBusinessId, useBusinessStore } from "@/core/session/business-store";
import {
  type DashboardMenu,
  type DashboardRecentOrder,
  type DashboardStats,
  HOME_SECTIONS,
} from "@/domain/home/dashboard-stats";

export type DashboardStatsParams = { userId?: number; sections: string[] };

const FRESH_MS = 120_000;

type Revenue = NonNullable<DashboardStats["revenue"]>;

/** Each figure is read by itself: without one that is not as expected, the tab still shows the others. */
const ifReadable = <T>(read: Read<T>) => spare((value) => orNull(read)(value) ?? undefined);
const readStats = ifReadable(
  record<DashboardStats>({
    revenue: ifReadable(
      record<Revenue>({ ordersToday: ifReadable(amount), series: ifReadable(list(orNull(amount))) }),
    ),
    recentOrders: ifReadable(list(record<DashboardRecentOrder>({ id: text, customer: orNull(text) }))),
    menus: ifReadable(list(record<DashboardMenu>({ title: label, route: label }))),
  }),
);

export const dashboardApi = {
  async getStats({ userId, sections }: DashboardStatsParams): Promise<DashboardStats> {
    const result = await api.v0.dashboard.get({ query: { userId, sections: sections.join(",") } });
    return readReply(result, GENERIC_ERROR_MESSAGE, readStats).payload ?? {};
  },
};

function dashboardStats(params: DashboardStatsParams, businessId: string | null) {
  // With the shop: the home tab stays mounted while the user changes to another one.
  const queryKey = [...dashboardKeys.stats(params), businessId];
  return {
    queryKey,
    queryFn: () =>
      dashboardApi.getStats(params).catch((error) => {
        if (!isRefused(error)) throw error;
        // Whoever may not see the figures still has work waiting on the home tab.
        return queryClient.getQueryData<DashboardStats>(queryKey) ?? {};
      }),
    staleTime: FRESH_MS,
  };
}

export function useDashboardStats(
  params: DashboardStatsParams,
  options?: Partial<UseQueryOptions<DashboardStats>>,
) {
  const businessId = useBusinessId();
  return useQuery({ ...dashboardStats(params, businessId), ...options });
}

export const useHomeStats = () =>
  useDashboardStats({ userId: useAuthStore(({ user }) => user?.id), sections: HOME_SECTIONS });

/** Asks for the home tab's figures before there is a tab to draw them in. */
export function readHomeAhead() {
  const params = { userId: useAuthStore.getState().user?.id, sections: HOME_SECTIONS };
  void queryClient.prefetchQuery(dashboardStats(params, useBusinessStore.getState().currentBusinessId));
}
