import { useQueryClient } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useRef } from "react";
import { usePermissions } from "@/core/access/permission-checks";
import { showsHomeModule } from "@/domain/home/modules";
import { openBalanceKeys } from "@/domain/orders/open-balance";
import { financeKeys } from "@/features/finance/core/keys";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { useRefresh } from "@/ui/list/use-refresh";
import { useAttention } from "./attention-queries";
import { useHomeStats } from "./dashboard-api";
import { notificationKeys } from "./notifications/api";
import { useOverdueDeposits } from "./overdue-deposits-row";

/** What the home tab shows, fresh again whenever the user comes back to it: an order may have been sold meanwhile. */
export function useHomeData() {
  const queryClient = useQueryClient();
  const stats = useHomeStats();
  const attention = useAttention();
  const { can, unknown } = usePermissions();
  // Asked for along with the figures: its row stands above them, and would push them away later.
  useOverdueDeposits(unknown || showsHomeModule("overdueDeposits", can));
  const { refetch: refetchStats } = stats;
  const refreshFigures = useCallback(
    () =>
      Promise.all([
        refetchStats(),
        ...[notificationKeys.unreadCount(), financeKeys.all, openBalanceKeys.all].map((queryKey) =>
          queryClient.refetchQueries({ queryKey, type: "active" }),
        ),
      ]),
    [refetchStats, queryClient],
  );
  const isFirstVisit = useRef(true);
  useFocusEffect(
    useCallback(() => {
      if (!isFirstVisit.current) void refreshFigures();
      isFirstVisit.current = false;
    }, [refreshFigures]),
  );

  // A counter's phone may lie open all night.
  const today = useTehranDay();
  const shownDay = useRef(today);
  useEffect(() => {
    if (shownDay.current !== today) void refreshFigures();
    shownDay.current = today;
  }, [today, refreshFigures]);

  const { isRefreshing, refresh } = useRefresh({ refetch: refreshFigures }, attention);
  return { stats, attention, isRefreshing, refresh };
}
