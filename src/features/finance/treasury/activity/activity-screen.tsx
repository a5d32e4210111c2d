/*
 * Shows the newest receipts, payments, expenses and incomes, grouped by day, with chips to narrow
 * them by kind. The feed is loaded once for all kinds, and the chosen filter is applied to it
 * during rendering, so changing the chip sends no request. An empty feed, an empty filter result
 * and missing permissions each have their own panel.
 */
import { useRouter } from "expo-router";
import Clock from "lucide-react-native/icons/clock";
import { useState } from "react";
import { ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { usePermissions } from "@/core/access/permission-checks";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { useTehranDay } from "@/ui/calendar/use-tehran-day";
import { useRefresh } from "@/ui/list/use-refresh";
import { Text } from "@/ui/text";
import { documentsHref, recordVoucherHref } from "../../core/routes";
import { FinanceBackHeader } from "../../kit/back-header";
import { FinanceLoading } from "../../kit/finance-loading";
import { FinanceQueryState } from "../../kit/query-state";
import { FinanceRefreshControl } from "../../kit/refresh-control";
import { FinanceCardGroup, FinanceSection } from "../../kit/section";
import { FinanceEmpty, FinanceNoAccess } from "../../kit/state-panels";
import { ActivityFilterChips } from "./activity-filter-chips";
import { ACTIVITY_FILTER_OPTIONS, type ActivityFilter, filterActivity } from "./activity-labels";
import { ActivityRow } from "./activity-row";
import { useRecentActivity } from "./api";
import { type ActivityItem, groupActivityByDay } from "./recent-activity";

/**
 * Limits each of the two requests as well as the merged feed: 50 vouchers and 50 expenses still
 * give 50 items. The texts below name the same number, so they stay correct if it changes.
 */
const LIMIT = 50;
const NOTHING: ActivityItem[] = [];

export function ActivityScreen() {
  // While `unknown` is true, nothing is hidden: the feed requests both lists as if the user had
  // both permissions.
  const { unknown, ready, canAny } = usePermissions();
  const [filter, setFilter] = useState<ActivityFilter>("all");
  const query = useRecentActivity(LIMIT);
  // Until the first response the feed is empty, so the chips count 0 and `hasData` is false.
  const feed = query.data ?? NOTHING;
  const { isRefreshing, refresh } = useRefresh(query);
  const { bottom } = useSafeAreaInsets();
  // If the user has neither permission, the query is disabled, and the screen would show its loading state forever.
  const seesNothing = ready && !unknown && !canAny(["treasury.view", "expenses.view"]);
  return (
    <View className="flex-1 bg-background">
      <FinanceBackHeader title="فعالیت اخیر" icon={Clock} />
      {seesNothing ? (
        <FinanceNoAccess />
      ) : (
        <>
          <ActivityFilterChips feed={feed} value={filter} onChange={setFilter} />
          <ScrollView
            showsVerticalScrollIndicator={false}
            contentContainerStyle={{ gap: 16, paddingTop: 4, paddingBottom: bottom + 24 }}
            refreshControl={<FinanceRefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
          >
            <FinanceQueryState
              query={query}
              hasData={feed.length > 0}
              loading={<FinanceLoading rows={8} />}
              empty={<NoActivity />}
            >
              <ActivityDays feed={feed} filter={filter} />
            </FinanceQueryState>
          </ScrollView>
        </>
      )}
    </View>
  );
}

/**
 * Filters before grouping, so that a day without a matching item gets no heading.
 */
function ActivityDays({ feed, filter }: { feed: readonly ActivityItem[]; filter: ActivityFilter }) {
  // Rerenders after midnight, when "today" becomes "yesterday".
  useTehranDay();
  const days = groupActivityByDay(filterActivity(feed, filter));
  // The filter "all" keeps every item, so with a feed that has items only a narrower filter can
  // end up here.
  if (days.length === 0) return <NoneOfKind filter={filter} />;
  return (
    <>
      {days.map(({ key, label, items }) => (
        <FinanceSection key={key} title={label}>
          <FinanceCardGroup>
            {items.map((item, index) => (
              <ActivityRow key={item.key} item={item} separator={index < items.length - 1} />
            ))}
          </FinanceCardGroup>
        </FinanceSection>
      ))}
      <Text className="px-5 text-[12px] text-center text-muted-foreground">
        {`آخرین ${toPersianNumber(LIMIT)} سند دریافت، پرداخت و هزینه. فهرست کامل در پنل مدیریت است.`}
      </Text>
    </>
  );
}

/**
 * For a feed without a single document, whatever the filter. It offers to record a receipt, while
 * `NoneOfKind` leads to the older documents.
 */
function NoActivity() {
  const router = useRouter();
  return (
    <FinanceEmpty
      icon={Clock}
      title="هنوز فعالیتی ثبت نشده"
      description="دریافت‌ها، پرداخت‌ها و هزینه‌هایی که ثبت می‌کنید اینجا به ترتیب روز دیده می‌شوند."
      actionLabel="ثبت دریافت"
      onAction={() => router.push(recordVoucherHref("RECEIPT"))}
    />
  );
}

/** There may still be older documents of this kind. */
function NoneOfKind({ filter }: { filter: ActivityFilter }) {
  const router = useRouter();
  const { can, unknown } = usePermissions();
  // A kind can also be missing because its list was not requested. With only `expenses.view`, the
  // feed has no vouchers, so the filter RECEIPT must report missing access instead of saying that
  // there are no receipts.
  if (!unknown && !can(filter === "EXPENSE" ? "expenses.view" : "treasury.view")) return <FinanceNoAccess />;
  const kind = ACTIVITY_FILTER_OPTIONS.find(({ value }) => value === filter)?.label;
  return (
    <FinanceEmpty
      icon={Clock}
      title={`«${kind}» میان آخرین ${toPersianNumber(LIMIT)} سند نیست`}
      actionLabel="دیدن سندهای قبلی"
      onAction={() => router.push(documentsHref(filter))}
    />
  );
}
