import { type UseQueryOptions, useQuery } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { dashboardKeys } from "@/core/http/query-keys";
import { ApiError } from "@/core/http/read-payload";
import { queryClient } from "@/core/query-client";
import { useAuthStore } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import { type DashboardStats, HOME_SECTIONS } from "@/domain/home/dashboard-stats";

export type DashboardStatsParams = { userId?: number; sections: string[] };

const FRESH_MS = 120_000;
const FAILED = "خطا در دریافت اطلاعات خانه";

export const dashboardApi = {
  async getStats({ userId, sections }: DashboardStatsParams): Promise<DashboardStats> {
    const result = await api.v0.dashboard.get({ query: { userId, sections: sections.join(",") } });
    const reply = result.error ? undefined : asRecord(result.data);
    if (reply?.success === true) return (reply.payload ?? {}) as DashboardStats;
    const message = typeof reply?.message === "string" && reply.message ? reply.message : FAILED;
    throw new ApiError(message, result.status, result.error ? result.error.value : result.data);
  },
};

const dashboardStats = (params: DashboardStatsParams, businessId: string | null) => ({
  // With the shop: the home tab stays mounted while the user changes to another one.
  queryKey: [...dashboardKeys.stats(params), businessId],
  queryFn: () => dashboardApi.getStats(params),
  staleTime: FRESH_MS,
});

export function useDashboardStats(
  params: DashboardStatsParams,
  options?: Partial<UseQueryOptions<DashboardStats>>,
) {
  const businessId = useBusinessStore((state) => state.currentBusinessId);
  return useQuery({ ...dashboardStats(params, businessId), ...options });
}

export const useHomeStats = () =>
  useDashboardStats({ userId: useAuthStore(({ user }) => user?.id), sections: HOME_SECTIONS });

/** Asks for the home tab's figures before there is a tab to draw them in. */
export function readHomeAhead() {
  const params = { userId: useAuthStore.getState().user?.id, sections: HOME_SECTIONS };
  void queryClient.prefetchQuery(dashboardStats(params, useBusinessStore.getState().currentBusinessId));
}
