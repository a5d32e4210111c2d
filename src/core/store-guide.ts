import { queryOptions, useQuery } from "@tanstack/react-query";
import { useMemo } from "react";
import { api } from "./http/api";
import { storeGuideKeys } from "./http/query-keys";
import { readReply } from "./http/reply";
import { listOrEmpty, nullable, orNone, record, text } from "./http/shape";
import { useAuthStore } from "./session/auth-store";
import { useBusinessId } from "./session/business-store";

type Task = { id: string; status: string; skipped?: boolean };

/** The progress of the shop's setup, according to the server. */
export type StoreGuide = {
  groups?: { tasks?: Task[] }[];
  counts?: { activePrices?: number; shippingZones?: number };
};

const readGroup = record<{ tasks?: Task[] }>({ tasks: listOrEmpty(record<Task>({ id: text })) });
const readGuide = nullable(record<StoreGuide>({ groups: listOrEmpty(readGroup), counts: orNone(record()) }));

const FRESH_MS = 60_000;

/** All screens share one cache entry, so one may show another's `failedText`. */
export function storeGuideQuery(failedText: string) {
  return queryOptions({
    queryKey: storeGuideKeys.setup(),
    queryFn: async () => readReply(await api.v0.dashboard.setup.get(), failedText, readGuide).payload,
    staleTime: FRESH_MS,
    refetchOnWindowFocus: false,
  });
}

export function useStoreGuide() {
  return useQuery(storeGuideQuery("دریافت راهنمای فروشگاه انجام نشد"));
}

type GuideOwner = { businessId: string | null; adminId: number | null };

/** Returns the current business and the signed-in user, each null if there is none. */
export function useGuideOwner(): GuideOwner {
  const businessId = useBusinessId();
  const adminId = useAuthStore(({ isAuthenticated, user }) => (isAuthenticated && user ? user.id : null));
  return useMemo(() => ({ businessId, adminId }), [businessId, adminId]);
}
