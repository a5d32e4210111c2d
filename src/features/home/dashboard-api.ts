import { type UseQueryOptions, useQuery } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { dashboardKeys } from "@/core/http/query-keys";
import { ApiError } from "@/core/http/read-payload";
import { useBusinessStore } from "@/core/session/business-store";
import type { DashboardStats } from "@/domain/home/dashboard-stats";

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

export function useDashboardStats(
  params: DashboardStatsParams,
  options?: Partial<UseQueryOptions<DashboardStats>>,
) {
  const businessId = useBusinessStore((state) => state.currentBusinessId);
  return useQuery({
    // With the shop: the home tab stays mounted while the user changes to another one.
    queryKey: [...dashboardKeys.stats(params), businessId],
    queryFn: () => dashboardApi.getStats(params),
    staleTime: FRESH_MS,
    ...options,
  });
}
