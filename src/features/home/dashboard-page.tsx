import { useDeferredValue } from "react";
import { RefreshControl, ScrollView, View } from "react-native";
import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { useConversationSync } from "@/features/inbox/conversation-sync";
import { useInboxAccess } from "@/features/inbox/use-inbox-access";
import { ErrorState } from "@/ui/list/error-state";
import { DashboardHeader } from "./dashboard-header";
import { HomeBody } from "./home-body";
import { HomeSkeleton } from "./placeholders";
import { useHomeData } from "./use-home-data";

/** The home tab. */
export function DashboardPage() {
  const { stats, attention, isRefreshing, refresh } = useHomeData();
  // The inbox is synced here, since this tab stays mounted, even behind a conversation opened from a notification.
  const { ready, canView, myAdminId } = useInboxAccess();
  useConversationSync(ready && canView, myAdminId);
  // Render the header and the tab bar first. The long body follows in a deferred render.
  const isBodyDue = useDeferredValue(true, false);
  const setSettingsOpen = useUiOverlayStore((state) => state.setSettingsOpen);
  return (
    <View className="flex-1 bg-background">
      <DashboardHeader onSettings={() => setSettingsOpen(true)} />
      <ScrollView refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}>
        {!isBodyDue || stats.isPending ? (
          <HomeSkeleton />
        ) : stats.data ? (
          <HomeBody figures={stats.data} attention={attention} />
        ) : (
          <ErrorState title="خطا در دریافت اطلاعات خانه" error={stats.error} onRetry={refresh} />
        )}
      </ScrollView>
    </View>
  );
}
