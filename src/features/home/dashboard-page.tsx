import { useEffect } from "react";
import { RefreshControl, ScrollView, View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { ATTENTION_QUEUE_TITLE, NOW_LANE_ATTENTION_SOURCES } from "@/domain/home/attention-contract";
import type { AttentionItem } from "@/domain/home/attention-item";
import { attentionLanes } from "@/domain/home/attention-queue";
import type { DashboardStats } from "@/domain/home/dashboard-stats";
import { type HOME_MODULES, showsHomeModule } from "@/domain/home/modules";
import { ErrorState } from "@/ui/error-state";
import { AttentionLane } from "./attention-lane";
import type { useAttention } from "./attention-queries";
import { DashboardHeader } from "./dashboard-header";
import { followAction } from "./follow-action";
import { HomeMenus } from "./home-menus";
import { ImproveLane } from "./improve-lane";
import { OverdueDepositsRow } from "./overdue-deposits-row";
import { AttentionLanePlaceholder, HomeSkeleton } from "./placeholders";
import { PulseLane } from "./pulse-lane";
import { QuickActions } from "./quick-actions";
import { RecentOrders } from "./recent-orders";
import { RevenueCard } from "./revenue-card";
import { SignOutButton } from "./sign-out-button";
import { trackHome } from "./track-home";
import { useHomeData } from "./use-home-data";

const MAX_NOW_ROWS = 5;

/** Where every working day starts. */
export function DashboardPage() {
  const { stats, attention, isRefreshing, refresh } = useHomeData();
  return (
    <View className="flex-1 bg-background">
      <DashboardHeader />
      <ScrollView refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}>
        {stats.data ? (
          <HomeBody figures={stats.data} attention={attention} />
        ) : stats.isError ? (
          <ErrorState error={stats.error} onRetry={() => void stats.refetch()} />
        ) : (
          <HomeSkeleton />
        )}
      </ScrollView>
    </View>
  );
}

function selectItem({ key, lane, severity, action, assistantPrompt }: AttentionItem) {
  trackHome("home_attention_tap", { key, lane, severity });
  void followAction(action, { assistantPrompt });
}

type HomeBodyProps = { figures: DashboardStats; attention: ReturnType<typeof useAttention> };

function HomeBody({ figures, attention }: HomeBodyProps) {
  const { can, unknown } = usePermissions();
  const shows = (name: keyof typeof HOME_MODULES) => unknown || showsHomeModule(name, can);
  const lanes = attentionLanes(attention.data);
  const openHidden = useHiddenItems(lanes.hidden);
  const isIncomplete =
    attention.isError || lanes.failedSources.some((source) => NOW_LANE_ATTENTION_SOURCES.includes(source));
  return (
    <View className="gap-5 p-4">
      {attention.isPending ? (
        <AttentionLanePlaceholder />
      ) : (
        <AttentionLane
          title={ATTENTION_QUEUE_TITLE}
          items={lanes.now}
          maxRows={MAX_NOW_ROWS}
          onSelectItem={selectItem}
          notice={
            isIncomplete
              ? { text: "بخشی از کارها دریافت نشد", onRetry: () => void attention.refetch() }
              : undefined
          }
        />
      )}
      {shows("overdueDeposits") ? <OverdueDepositsRow /> : null}
      {shows("revenue") && figures.revenue ? <RevenueCard revenue={figures.revenue} /> : null}
      <QuickActions />
      <RecentOrders orders={figures.recentOrders ?? []} />
      <PulseLane pulse={lanes.pulse} />
      <ImproveLane
        items={lanes.improvement}
        hiddenCount={lanes.hidden.length}
        onSelectItem={selectItem}
        onOpenHidden={openHidden}
      />
      <HomeMenus menus={figures.menus ?? []} />
      <SignOutButton />
    </View>
  );
}

/** Opens the sheet of hidden items, which then follows the queue: what was brought back leaves it. */
function useHiddenItems(hidden: AttentionItem[]) {
  const isOpen = useUiOverlayStore((state) => state.isHiddenDrawerOpen);
  const setHiddenItems = useUiOverlayStore((state) => state.setHiddenItems);
  const setHiddenDrawerOpen = useUiOverlayStore((state) => state.setHiddenDrawerOpen);
  useEffect(() => {
    if (isOpen) setHiddenItems(hidden);
  }, [isOpen, hidden, setHiddenItems]);
  return () => {
    setHiddenItems(hidden);
    setHiddenDrawerOpen(true);
  };
}
