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

/** Reads a missing or invalid part of the response as undefined, so that the home tab can still show the rest. */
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
  // The home tab stays mounted while the user switches to another business, so the key needs the business id to keep
  // the figures of the two businesses apart.
  const queryKey = [...dashboardKeys.stats(params), businessId];
  return {
    queryKey,
    queryFn: () =>
      dashboardApi.getStats(params).catch((error) => {
        if (!isRefused(error)) throw error;
        // If the request is rejected, for example because the user may not see the figures, return the last figures or
        // none. An error would hide all cards of the home tab, not only the figures.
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

/** Prefetches the home tab's figures at start-up, before the tab can render. */
export function readHomeAhead() {
  const params = { userId: useAuthStore.getState().user?.id, sections: HOME_SECTIONS };
  void queryClient.prefetchQuery(dashboardStats(params, useBusinessStore.getState().currentBusinessId));
}
