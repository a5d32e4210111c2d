import { FlashList } from "@shopify/flash-list";
import { useRouter } from "expo-router";
import { useCallback, useEffect, useEffectEvent } from "react";
import { ActivityIndicator, RefreshControl, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { getUserFacingErrorMessage } from "@/core/errors";
import { loadMore } from "@/core/load-more";
import type { ConversationSummary, InboxFilters } from "@/domain/inbox/records";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { MoreRows } from "@/ui/list/more-rows";
import { useRefresh } from "@/ui/list/use-refresh";
import { useTheme } from "@/ui/theme/use-theme";
import { useInboxList } from "../inbox-queries";
import type { TagsById } from "../tags/tag-chips";
import { INBOX_ROUTES } from "../texts";
import { formatListTime } from "../times";
import type { useInboxAccess } from "../use-inbox-access";
import { useTeam } from "../use-team";
import { ConversationRow } from "./conversation-row";
import { EmptyState } from "./empty-state";
import { isDefaultFilter } from "./filter-value";
import { VIEWS } from "./views";

type InboxListProps = {
  filters: InboxFilters;
  access: ReturnType<typeof useInboxAccess>;
  tagsById: TagsById;
};

export function InboxList({ filters, access, tagsById }: InboxListProps) {
  const { ready, canView, myAdminId } = access;
  const router = useRouter();
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { nameOf } = useTeam();
  const list = useInboxList(filters, ready && canView);
  const { isRefreshing, refresh } = useRefresh(list);
  const { items, hasNextPage, isError } = list;

  const goOn = () => loadMore(list);
  // If live updates have removed every loaded row while the list has more pages, load the next page.
  const isEmptied = items.length === 0 && hasNextPage && !isError;
  const refill = useEffectEvent(goOn);
  useEffect(() => {
    if (isEmptied) refill();
  }, [isEmptied]);

  const open = useCallback(({ id }: ConversationSummary) => router.push(INBOX_ROUTES.thread(id)), [router]);
  // Rerenders at midnight, because the rows show relative times, such as "yesterday".
  useTehranDay();
  return (
    <FlashList
      data={canView ? items : NO_ROWS}
      keyExtractor={keyOf}
      renderItem={({ item }) => (
        <ConversationRow
          conversation={item}
          time={formatListTime(item.lastMessageAt ?? item.updatedAt)}
          myAdminId={myAdminId}
          assigneeName={typeof item.assigneeAdminId === "number" ? nameOf(item.assigneeAdminId) : null}
          tagsById={tagsById}
          onPress={open}
        />
      )}
      onEndReachedThreshold={0.5}
      onEndReached={goOn}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      refreshControl={
        <RefreshControl
          refreshing={isRefreshing}
          onRefresh={() => void refresh()}
          tintColor={colors.link}
          colors={[colors.link]}
        />
      }
      // Disabled, because keeping the scroll position would hide a conversation that a new message moves to the top.
      maintainVisibleContentPosition={STAYS_AT_TOP}
      contentContainerStyle={{ paddingBottom: bottom + 16 }}
      ListEmptyComponent={
        <NoRows filters={filters} access={access} list={list} isWaiting={!ready || isEmptied} />
      }
      ListFooterComponent={items.length > 0 ? <MoreRows pages={list} /> : null}
    />
  );
}

const STAYS_AT_TOP = { disabled: true };
const NO_ROWS: ConversationSummary[] = [];
const keyOf = ({ id }: ConversationSummary) => String(id);

type NoRowsProps = Pick<InboxListProps, "filters" | "access"> & {
  list: ReturnType<typeof useInboxList>;
  isWaiting: boolean;
};

function NoRows({ filters, access, list, isWaiting }: NoRowsProps) {
  const { view, search } = filters;
  if (access.ready && !access.canView) {
    return (
      <EmptyState
        title="دسترسی به گفتگوها ندارید"
        text="از مالک فروشگاه بخواهید دسترسی «دیدن گفتگوها» را بدهد."
      />
    );
  }
  if (list.isPending || isWaiting) return <Spinner />;
  if (list.isError) {
    return (
      <EmptyState
        title="گفتگوها بارگذاری نشد"
        text={getUserFacingErrorMessage(list.error, "ارتباط با سرور برقرار نشد. دوباره تلاش کنید.")}
        actionLabel="تلاش مجدد"
        onAction={() => void list.refetch()}
      />
    );
  }
  if (search) {
    const place = VIEWS.find(({ value }) => value === view)?.label;
    const text =
      view === "all"
        ? `هیچ مخاطبی با «${search}» پیدا نشد.`
        : `در «${place}» مخاطبی با «${search}» نیست. «همه» را بزنید.`;
    return <EmptyState title="نتیجه‌ای پیدا نشد" text={text} />;
  }
  if (!isDefaultFilter(filters)) {
    return (
      <EmptyState title="گفتگویی با این فیلتر نیست" text="فیلتر را تغییر دهید یا به پیش‌فرض برگردانید." />
    );
  }
  return <EmptyState title="گفتگویی نیست" text={VIEWS.find(({ value }) => value === view)?.emptyText} />;
}

function Spinner() {
  const { colors } = useTheme();
  return (
    <View accessibilityRole="progressbar" accessibilityLabel="در حال بارگذاری" className="items-center py-8">
      <ActivityIndicator color={colors.link} />
    </View>
  );
}
