import { useQueryClient } from "@tanstack/react-query";
import { useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { useAuthStore } from "@/core/session/auth-store";
import { HOME_SECTIONS } from "@/domain/home/dashboard-stats";
import { useAttention } from "./attention-queries";
import { useDashboardStats } from "./dashboard-api";
import { notificationKeys } from "./notifications/api";

/** What the home tab shows, fresh again whenever the user comes back to it: an order may have been sold meanwhile. */
export function useHomeData() {
  const queryClient = useQueryClient();
  const userId = useAuthStore(({ user }) => user?.id);
  const stats = useDashboardStats({ userId, sections: HOME_SECTIONS });
  const attention = useAttention();
  const [isRefreshing, setIsRefreshing] = useState(false);

  const { refetch: refetchStats } = stats;
  const refreshFigures = useCallback(
    () =>
      Promise.all([refetchStats(), queryClient.refetchQueries({ queryKey: notificationKeys.unreadCount() })]),
    [refetchStats, queryClient],
  );
  const isFirstVisit = useRef(true);
  useFocusEffect(
    useCallback(() => {
      if (!isFirstVisit.current) void refreshFigures();
      isFirstVisit.current = false;
    }, [refreshFigures]),
  );

  const refresh = async () => {
    setIsRefreshing(true);
    await Promise.all([refreshFigures(), attention.refetch()]);
    setIsRefreshing(false);
  };
  return { stats, attention, isRefreshing, refresh };
}
