/*
 * Draws the notifications screen: a header with the unread count and a mark-all button, above the
 * notifications grouped by day. The page creates the list query once and hands it down, so first
 * load, retry, pull-to-refresh and paging all act on the same result. The header reads the unread
 * count from a query of its own, and the stream hook refetches both when a notification arrives.
 * Tapping a row marks it read if it was unread, then opens the route worked out from its deep
 * link.
 */
import { type Href, useRouter } from "expo-router";
import BellOff from "lucide-react-native/icons/bell-off";
import SlidersHorizontal from "lucide-react-native/icons/sliders-horizontal";
import { useState } from "react";
import { ActivityIndicator, Pressable, RefreshControl, SectionList, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { canOpenHref, usePermissions } from "@/core/access/permission-checks";
import { loadMore, type Pages } from "@/core/load-more";
import type { NotificationItem } from "@/domain/notifications/records";
import { notificationRoute } from "@/domain/notifications/route";
import { faNumber } from "@/domain/text/fa-number";
import { AppButton } from "@/ui/app-button";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { haptic, withImpact } from "@/ui/haptic";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { Icon } from "@/ui/icon";
import { EmptyState } from "@/ui/list/empty-state";
import { ErrorState } from "@/ui/list/error-state";
import { useRefresh } from "@/ui/list/use-refresh";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { useIsWatched } from "@/ui/use-is-watched";
import { useSafeBack } from "@/ui/use-safe-back";
import {
  useMarkAllNotificationsRead,
  useMarkNotificationRead,
  useNotificationList,
  useUnreadNotificationCount,
} from "./api";
import { groupByDay } from "./day-sections";
import { NotificationListSkeleton, NotificationRow } from "./notification-row";
import { NotificationSettingsSheet } from "./notification-settings-sheet";
import { PushPermissionCard, usePushPermissionCard } from "./push-permission-card";
import { useNotificationStream } from "./use-notification-stream";

export function NotificationsPage() {
  const list = useNotificationList();
  // Called above the loading and error branches, so new notifications are listened for even while
  // the skeleton or the error is on screen.
  useNotificationStream();
  // The error screen replaces the list only when the first load fails. If a later refetch fails,
  // isLoadingError stays false and the notifications already loaded remain visible.
  return (
    <View className="flex-1 bg-background">
      <Header />
      {list.isPending ? (
        <NotificationListSkeleton />
      ) : list.isLoadingError ? (
        <ErrorState title="خطا در دریافت اعلان‌ها" error={list.error} onRetry={() => void list.refetch()} />
      ) : (
        <DayList list={list} />
      )}
    </View>
  );
}

function Header() {
  const goBack = useSafeBack();
  // Adds 12 to the status bar inset, so an inset of 47 gives a padding of 59.
  const paddingTop = useSafeAreaInsets().top + 12;
  // Until the count has loaded it is taken as 0, which hides both the unread line and the mark-all
  // button.
  const { data: unreadCount = 0 } = useUnreadNotificationCount();
  const readAll = useMarkAllNotificationsRead();
  return (
    <View
      className="flex-row-reverse items-center gap-2 border-b border-border bg-background px-4 pb-3"
      style={{ paddingTop }}
    >
      <HeaderBackButton onPress={goBack} />
      <View className="min-h-11 min-w-0 flex-1 justify-center">
        <Text accessibilityRole="header" numberOfLines={1} className="font-medium text-[16px]">
          اعلان‌ها
        </Text>
        {unreadCount > 0 ? (
          <Text className="font-num text-[12px] leading-[18px] text-muted-foreground">
            {`${faNumber(unreadCount)} خوانده‌نشده`}
          </Text>
        ) : null}
      </View>
      {unreadCount > 0 ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="خواندن همه"
          disabled={readAll.isPending}
          onPress={withImpact(() => readAll.mutate())}
          className="min-h-10 justify-center active:opacity-60 disabled:opacity-50"
        >
          <Text className="font-medium text-[13px] text-link">خواندن همه</Text>
        </Pressable>
      ) : null}
      <SettingsButton />
    </View>
  );
}

function SettingsButton() {
  const { can, unknown } = usePermissions();
  const [isOpen, setIsOpen] = useState(false);
  // While the permissions are still unknown the button is shown; it goes away once they are known
  // and lack this one. The state hook has to stay above this return, because hooks must run in the
  // same order at each render.
  if (!unknown && !can("settings.notifications")) return null;
  return (
    <>
      <MobileScreenHeaderActionButton
        accessibilityLabel="تنظیمات اعلان‌ها"
        onPress={withImpact(() => setIsOpen(true))}
      >
        <Icon as={SlidersHorizontal} />
      </MobileScreenHeaderActionButton>
      <NotificationSettingsSheet isOpen={isOpen} onOpenChange={setIsOpen} />
    </>
  );
}

function DayList({ list }: { list: ReturnType<typeof useNotificationList> }) {
  const router = useRouter();
  const { data } = list;
  // These two hooks only trigger rerenders, to update the day headings at midnight and the ages when the user returns.
  useTehranDay();
  useIsWatched();
  // The pages are joined before grouping, so a day whose notifications straddle two pages reaches
  // groupByDay as one run. Without data the list is empty, and the empty state is shown.
  const sections = groupByDay(data?.pages.flatMap((page) => page.items) ?? []);
  // The card's state is held here and spread into the list header, so the card scrolls with the
  // rows and also appears above the empty state.
  const card = usePushPermissionCard();
  const markRead = useMarkNotificationRead();
  const { isRefreshing, refresh } = useRefresh(list);
  const { bottom } = useSafeAreaInsets();
  // The mutation is started but not awaited, so navigation doesn't wait for the server. An item
  // that already has a readAt sends no request.
  const open = ({ id, readAt, deepLink }: NotificationItem) => {
    haptic.selection();
    if (!readAt) markRead.mutate(id);
    const route = notificationRoute(deepLink, canOpenHref);
    // A route of "/notifications" is this screen itself, and pushing it would stack a second copy.
    // Such a tap only gives haptic feedback and marks the item read.
    if (route !== "/notifications") router.push(route as Href);
  };
  return (
    <SectionList
      sections={sections}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => <NotificationRow item={item} onPress={open} />}
      renderSectionHeader={({ section }) => (
        <Text className="px-1 pt-4 pb-2 font-num-medium text-[13px] text-muted-foreground">
          {section.title}
        </Text>
      )}
      stickySectionHeadersEnabled={false}
      ItemSeparatorComponent={Gap}
      ListHeaderComponent={<PushPermissionCard {...card} />}
      ListFooterComponent={<NextPage list={list} />}
      ListEmptyComponent={
        <EmptyState
          icon={BellOff}
          title="اعلان جدیدی ندارید"
          message="رویدادهای مهم فروشگاه مثل سفارش و رسید جدید اینجا — و در صورت فعال بودن، به‌صورت اعلان پوش — به شما خبر داده می‌شوند."
        />
      }
      contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: bottom + 24 }}
      refreshControl={<RefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
    />
  );
}

const Gap = () => <View className="h-2.5" />;

function NextPage({ list }: { list: Pages }) {
  const { colors } = useTheme();
  // Checked first so that the spinner takes the button's place during a fetch, which leaves
  // nothing to press twice. After the last page the footer is empty.
  if (list.isFetchingNextPage) return <ActivityIndicator color={colors.accent} className="py-7" />;
  if (!list.hasNextPage) return null;
  return (
    <AppButton
      variant="outline"
      className="mt-4"
      label="بارگذاری بیشتر"
      onPress={withImpact(() => loadMore(list))}
    />
  );
}
