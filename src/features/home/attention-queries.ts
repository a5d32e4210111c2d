import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback } from "react";
import { api } from "@/core/http/api";
import { parseApiError, unwrapDashboardPayload } from "@/core/http/dashboard-payload";
import { attentionKeys } from "@/core/http/query-keys";
import { refreshed } from "@/core/refreshed";
import { useBusinessStore } from "@/core/session/business-store";
import type { AttentionQueue } from "@/domain/home/attention-queue";
import { Toast } from "@/ui/toast";

const FRESH_MS = 60_000;
const CHANGE_FAILED = "به‌روزرسانی وضعیت اقدام انجام نشد";

/** What the shop should act on; asked for anew whenever the user comes back to the screen. */
export function useAttention() {
  const queryClient = useQueryClient();
  const businessId = useBusinessStore((state) => state.currentBusinessId);
  useFocusEffect(
    useCallback(() => {
      if (!businessId) return;
      const queryKey = [...attentionKeys.attention(), businessId];
      void queryClient.refetchQueries({ queryKey, exact: true });
    }, [queryClient, businessId]),
  );
  return useQuery({
    queryKey: [...attentionKeys.attention(), businessId],
    queryFn: async () =>
      unwrapDashboardPayload(
        await api.v0.dashboard.attention.get(),
        "دریافت اقدام‌های فروشگاه انجام نشد",
      ) as AttentionQueue | null,
    enabled: businessId !== null,
    staleTime: FRESH_MS,
    retry: 1,
  });
}

/** What is left out stays as it is. */
export type AttentionStateChange = { key: string; snoozedUntil?: string | null; hidden?: boolean };

/** Back in its lane, whether it was hidden or put off. */
export const restored = (key: string): AttentionStateChange => ({ key, snoozedUntil: null, hidden: false });

export function useSetAttentionState() {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: async ({ key, snoozedUntil, hidden }: AttentionStateChange) =>
      unwrapDashboardPayload(
        await api.v0.dashboard.attention({ key }).state.put({ snoozedUntil, hidden }),
        CHANGE_FAILED,
      ),
    // The lanes must show the change before anyone reports it as done.
    onSuccess: () => refreshed([queryClient.refetchQueries({ queryKey: attentionKeys.attention() })]),
    onError: (error) =>
      Toast.show({ type: "error", text1: "خطا", text2: parseApiError(error, CHANGE_FAILED) }),
  });
}
