/*
 * Shows a full page with the user's latest chats, grouped under date headings. The chats come from
 * `useChats` for the signed-in user; `historySections` sorts, cuts and groups them, and the
 * section list draws the result. Grouping goes by creation date, while order and the time on each
 * row go by the last update, so a row under an old heading can show a recent time. With no chats
 * to show, the page falls back to a loading, failure or empty state.
 */
import { router } from "expo-router";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import MessageCircle from "lucide-react-native/icons/message-circle";
import Settings from "lucide-react-native/icons/settings";
import type { ReactNode } from "react";
import { Pressable, RefreshControl, SectionList, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useAuthStore } from "@/core/session/auth-store";
import type { ChatSummary } from "@/domain/assistant/chat-records";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { AppLoadingScreen } from "@/ui/app-loading-screen";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader, MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { EmptyState } from "@/ui/list/empty-state";
import { useRefresh } from "@/ui/list/use-refresh";
import { Text } from "@/ui/text";
import { useIsWatched } from "@/ui/use-is-watched";
import { useSafeBack } from "@/ui/use-safe-back";
import { useChats } from "../chats/api";
import { NEW_CHAT_TITLE } from "./conversation-list";
import { type DateGroup, getGroupTitle, getRelativeTime, groupChatsByDate } from "./conversation-times";

/**
 * The limit for the whole page, not for each group. The summary line uses it too, so its count
 * agrees with the rows.
 */
const MOST = 20;
/**
 * The order of the headings on the page, newest first.
 */
const GROUPS: DateGroup[] = ["today", "thisWeek", "older"];

type HistoryRow = Pick<ChatSummary, "id" | "title" | "createdAt" | "updatedAt">;

/** Groups the latest chats by creation date. Within a group, the most recently updated chat comes first. */
export function historySections(chats: readonly HistoryRow[]) {
  // Copies first, because `sort` works in place and the array belongs to the caller. The cut comes
  // after sorting and before grouping: with 25 chats, the five with the oldest updates are
  // dropped, whichever group they would fall into.
  const latest = [...chats]
    .sort((one, other) => Date.parse(other.updatedAt) - Date.parse(one.updatedAt))
    .slice(0, MOST);
  // Grouping appends chats in the order it receives them, which is what carries the sort by update
  // into each group.
  const groups = groupChatsByDate(latest);
  // Empty groups are removed so that no heading stands without rows.
  return GROUPS.map((key) => ({ key, title: getGroupTitle(key), data: groups[key] })).filter(
    ({ data }) => data.length > 0,
  );
}

export function ChatHistoryPage() {
  const goBack = useSafeBack("/(tabs)/assistant");
  // The selector returns a string or null rather than the user object, so other changes to the
  // user do not rerender the page.
  const userId = useAuthStore(({ user }) => (user ? String(user.id) : null));
  const { chats, loading, error, fetchChats } = useChats(userId);
  // Chats at hand take precedence over `loading` and `error`: a refetch that is running or has
  // failed leaves the list in place. Those two flags matter when there are no chats.
  return (
    <View className="flex-1 bg-background">
      <MobileScreenHeader
        title="تاریخچه گفتگوها"
        rightAction={<HeaderBackButton onPress={goBack} />}
        leftAction={
          <MobileScreenHeaderActionButton
            accessibilityLabel="تنظیمات گفتگو"
            onPress={() => router.push("/(tabs)/assistant/settings")}
          >
            <Icon as={Settings} />
          </MobileScreenHeaderActionButton>
        }
      />
      {chats.length > 0 ? (
        <HistoryList chats={chats} onRefresh={fetchChats} />
      ) : (
        <NoHistory isLoading={loading} hasFailed={Boolean(error)} onRetry={fetchChats} />
      )}
    </View>
  );
}

function HistoryList({ chats, onRefresh }: { chats: ChatSummary[]; onRefresh: () => Promise<unknown> }) {
  const { bottom } = useSafeAreaInsets();
  const { isRefreshing, refresh } = useRefresh({ refetch: onRefresh });
  // Rerenders when the user returns to this screen, which updates the relative times.
  useIsWatched();
  // The sections are computed again on each render, so a rerender after midnight also moves chats
  // under the right heading, not just their relative times.
  return (
    <SectionList
      sections={historySections(chats)}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => <HistoryItem chat={item} />}
      renderSectionHeader={({ section }) => (
        <Text accessibilityRole="header" className="px-1 pt-5 pb-2.5 font-bold text-[15px]">
          {section.title}
        </Text>
      )}
      ItemSeparatorComponent={Gap}
      stickySectionHeadersEnabled={false}
      refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
      ListHeaderComponent={<Summary count={chats.length} />}
      contentContainerStyle={{ paddingHorizontal: 16, paddingTop: 12, paddingBottom: bottom + 24 }}
    />
  );
}

/**
 * Defined at module level so that the list gets the same component on each render and does not
 * remount its separators.
 */
const Gap = () => <View className="h-2.5" />;

/**
 * `count` is the number of chats before the cut. With 35 chats the line says that the latest ۲۰
 * are shown; with 8 it simply reads ۸ chats.
 */
function Summary({ count }: { count: number }) {
  const shown = convertEnglishToPersian(String(Math.min(MOST, count)));
  return (
    <View className="flex-row-reverse items-center gap-2 rounded-xl bg-surface-tertiary px-3 py-2">
      <Icon as={MessageCircle} size={ICON_SIZE.sm} color="mutedForeground" />
      <Text className="text-[13px]">
        {count > MOST ? `آخرین ${shown} گفتگو نمایش داده شده` : `${shown} گفتگو`}
      </Text>
    </View>
  );
}

function HistoryItem({ chat }: { chat: HistoryRow }) {
  // `||` rather than `??`, so an empty title gets the placeholder as well as a missing one.
  const title = chat.title || NEW_CHAT_TITLE;
  // Opening a chat pushes a route, so going back returns to this page. The row's label names the
  // action and the title, and leaves out the time.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`باز کردن ${title}`}
      onPress={() => router.push(`/chat/${chat.id}`)}
      className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface px-4 py-3 active:bg-surface-secondary"
    >
      <View className="size-10 items-center justify-center rounded-xl bg-surface-secondary">
        <Icon as={MessageCircle} color="mutedForeground" />
      </View>
      <View className="flex-1">
        <Text numberOfLines={1} className="font-medium text-[14px]">
          {title}
        </Text>
        <Text className="font-num text-[12px] text-muted-foreground">{getRelativeTime(chat.updatedAt)}</Text>
      </View>
      <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="mutedForeground" />
    </Pressable>
  );
}

type NoHistoryProps = { isLoading: boolean; hasFailed: boolean; onRetry: () => void };

/**
 * The order of the checks matters: loading comes before failure, so an earlier error is not shown
 * while `isLoading` is true, and the invitation to start a chat appears once neither applies.
 */
function NoHistory({ isLoading, hasFailed, onRetry }: NoHistoryProps): ReactNode {
  if (isLoading) return <AppLoadingScreen label="در حال آماده‌سازی گفتگوها…" />;
  if (hasFailed) {
    // Retrying calls the same fetch as pulling the list down, which is not available here because
    // no list is rendered.
    return (
      <EmptyState
        icon={CircleAlert}
        title="تاریخچه گفتگوها بارگذاری نشد"
        message="اتصال را بررسی کنید و دوباره تلاش کنید"
        actionLabel="تلاش دوباره"
        onAction={onRetry}
      />
    );
  }
  return (
    <EmptyState
      icon={MessageCircle}
      title="هنوز گفتگویی وجود ندارد"
      message="اولین گفتگو را از صفحه دستیار شروع کنید"
      actionLabel="شروع گفتگو"
      onAction={() => router.push("/(tabs)/assistant")}
    />
  );
}
