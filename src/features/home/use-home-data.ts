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

/**
 * Loads the home tab's figures and attention items. Refetches them whenever the user returns to the tab, for example
 * after a sale, along with the other data listed in `refreshFigures`.
 */
export function useHomeData() {
  const queryClient = useQueryClient();
  const stats = useHomeStats();
  const attention = useAttention();
  const { can, unknown } = usePermissions();
  // Request overdue deposits together with the figures: a row that appears later would push down the cards below it.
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

  // The app may stay open overnight, for example on a shop counter, so refetch when the day changes.
  const today = useTehranDay();
  const shownDay = useRef(today);
  useEffect(() => {
    if (shownDay.current !== today) void refreshFigures();
    shownDay.current = today;
  }, [today, refreshFigures]);

  const { isRefreshing, refresh } = useRefresh({ refetch: refreshFigures }, attention);
  return { stats, attention, isRefreshing, refresh };
}
