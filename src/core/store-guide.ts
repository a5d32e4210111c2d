import { queryOptions, useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { api } from "./http/api";
import { unwrapDashboardPayload } from "./http/dashboard-payload";
import { storeGuideKeys } from "./http/query-keys";
import { useAuthStore } from "./session/auth-store";
import { useBusinessStore } from "./session/business-store";

/** How far the setup of the shop has come, as the server sees it. */
export type StoreGuide = {
  groups?: { tasks?: { id: string; status: string; skipped?: boolean }[] }[];
  counts?: { activePrices?: number; shippingZones?: number };
};

const FRESH_MS = 60_000;

/** One cache entry for all who read the guide; each says in its own words that it did not come. */
export function storeGuideQuery(failedText: string) {
  return queryOptions({
    queryKey: storeGuideKeys.setup(),
    queryFn: async () =>
      unwrapDashboardPayload(await api.v0.dashboard.setup.get(), failedText) as StoreGuide | null,
    staleTime: FRESH_MS,
    refetchOnWindowFocus: false,
  });
}

export function useStoreGuide() {
  return useQuery(storeGuideQuery("دریافت راهنمای فروشگاه انجام نشد"));
}

export type GuideOwner = { businessId: string | null; adminId: number | null };

/** Whose setup is on screen. */
export function useGuideOwner(): GuideOwner {
  const businessId = useBusinessStore((state) => state.currentBusinessId);
  const adminId = useAuthStore(({ isAuthenticated, user }) => (isAuthenticated && user ? user.id : null));
  return useMemo(() => ({ businessId, adminId }), [businessId, adminId]);
}
