/*
 * Lays out the cards of the home tab in a fixed order and decides which of them the user gets. The
 * dashboard figures and the attention query come from the parent, while several other cards take
 * no props and look after their own data. The attention queue is split once here, and its parts go
 * to the pulse lane, the improvement lane and the list of hidden items.
 */
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { attentionLanes } from "@/domain/home/attention-queue";
import type { DashboardStats } from "@/domain/home/dashboard-stats";
import { type HOME_MODULES, showsHomeModule } from "@/domain/home/modules";
import { GoalSuggestionsRow } from "@/features/assistant/goals/goal-suggestions-row";
import { FinanceHomeCards } from "@/features/finance/home/finance-home-cards";
import { InboxHomeCard } from "@/features/inbox/inbox-home-card";
import { SandboxHomeCards } from "@/features/sandbox/home-cards";
import { PracticeNoteCard } from "@/features/sandbox/practice-note-card";
import { StudioWorkRow } from "@/features/studio/runs/studio-work-row";
import type { useAttention } from "./attention-queries";
import { HomeMenus } from "./home-menus";
import { ImproveLane } from "./improve-lane";
import { NowLane } from "./now-lane";
import { OverdueDepositsRow } from "./overdue-deposits-row";
import { PulseLane } from "./pulse-lane";
import { QuickActions } from "./quick-actions";
import { RecentOrders } from "./recent-orders";
import { RevenueCard } from "./revenue-card";
import { selectAttentionItem } from "./select-attention-item";
import { HomeSiteCard } from "./site-card/home-site-card";
import { useHiddenItems } from "./use-hidden-items";

/**
 * `attention` is the whole query result, not only its data, because `NowLane` receives the query
 * itself. `figures` is already loaded, but any of its parts can be missing.
 */
type HomeBodyProps = { figures: DashboardStats; attention: ReturnType<typeof useAttention> };

export function HomeBody({ figures, attention }: HomeBodyProps) {
  const { can, unknown } = usePermissions();
  // While the permissions are unknown, every module counts as visible. This does not replace the
  // checks on the data: the revenue card still needs `figures.revenue`, even for a user who may
  // see it.
  const shows = (name: keyof typeof HOME_MODULES) => unknown || showsHomeModule(name, can);
  // The body does not wait for the attention query, so the data can be undefined here, or null if
  // the server sent no queue. `attentionLanes` must accept both and still return a list for
  // `hidden`, whose length is read below.
  const { pulse, improvement, hidden } = attentionLanes(attention.data);
  const openHidden = useHiddenItems(hidden);
  // A missing list and an empty one differ for recent orders: undefined leaves the card out, while
  // an empty array still renders it. Missing menus are passed on as an empty list.
  return (
    <View className="gap-5 p-4">
      <PracticeNoteCard />
      <NowLane attention={attention} />
      {shows("revenue") && figures.revenue ? (
        <RevenueCard revenue={figures.revenue} recentOrders={figures.recentOrders} />
      ) : null}
      <QuickActions />
      {/* The next two cards load late. Above the quick actions, they would move the buttons just as the user taps. */}
      {shows("overdueDeposits") ? <OverdueDepositsRow /> : null}
      <InboxHomeCard />
      {figures.recentOrders ? <RecentOrders orders={figures.recentOrders} /> : null}
      {shows("financeCards") ? <FinanceHomeCards /> : null}
      {shows("studioWork") ? <StudioWorkRow /> : null}
      <PulseLane pulse={pulse} />
      {unknown || can("chat.use") ? <GoalSuggestionsRow /> : null}
      <ImproveLane
        items={improvement}
        hiddenCount={hidden.length}
        onSelectItem={selectAttentionItem}
        onOpenHidden={openHidden}
      />
      <HomeSiteCard />
      <SandboxHomeCards />
      <HomeMenus menus={figures.menus ?? []} />
    </View>
  );
}
