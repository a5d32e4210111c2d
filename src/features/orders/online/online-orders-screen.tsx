/*
 * Shows the list of online orders, narrowed by a queue chip and a search text. Both start from the
 * route's parameters and then live in local state; together they form the filters of the list
 * query and the key of the list on screen. A second query supplies the numbers on the chips. A
 * press on a card opens that order's route, and users with the hand-over right also get a button
 * that opens the courier settlement sheet.
 */
import { useLocalSearchParams, useRouter } from "expo-router";
import Globe from "lucide-react-native/icons/globe";
import HandCoins from "lucide-react-native/icons/hand-coins";
import { useCallback, useState } from "react";
import { Pressable, View } from "react-native";
import { loadMore } from "@/core/load-more";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { ChoiceChip } from "@/ui/form/choice-chip";
import { SearchField } from "@/ui/form/search-field";
import { haptic, withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { FilterRow } from "@/ui/list/filter-bar";
import { MoreRows } from "@/ui/list/more-rows";
import { Text } from "@/ui/text";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { MoneyList } from "../money-list";
import { useFreshList } from "../use-fresh-list";
import { onlineOrderKeys, useOnlineOrderSummary, useOnlineOrders } from "./api";
import { CourierSettlementSheet } from "./courier-settlement-sheet";
import { OnlineOrderCard } from "./online-order-card";
import { OnlineOrderHeader } from "./online-order-header";
import { ONLINE_ORDER_QUEUES } from "./online-order-queues";
import { useOnlineOrderPermissions } from "./permissions";

/**
 * The query and the list's key follow the typed text only after this pause, so fast typing does
 * not cause a request and a new list for each letter.
 */
const SEARCH_DELAY_MS = 300;

/** The orders from the shop's site or its bot, filtered by the work that they need. */
export function OnlineOrdersScreen() {
  const router = useRouter();
  const { formatPrice } = usePriceFormatter();
  const { courierHandOver } = useOnlineOrderPermissions();
  const [queue, setQueue] = useQueueFromRoute();
  // The route's search is only the starting value of the field. `useState` ignores it on later
  // renders, so a changed parameter does not overwrite what the user has typed.
  const { search: sought = "" } = useLocalSearchParams<{ search?: string }>();
  const [searchText, setSearchText] = useState(sought);
  const [isSettling, setIsSettling] = useState(false);
  // Trimming comes before the delay, so a space added at the end gives the same string and changes
  // neither the filters nor the list's key.
  const search = useDebouncedValue(searchText.trim(), SEARCH_DELAY_MS);
  // `search` stands after the spread, so it wins over a search in the queue's filters. An empty
  // text becomes `undefined`, which means no search at all.
  const list = useOnlineOrders({ ...queue.filters, search: search || undefined });
  // The summary is asked for without the queue or the search, so the numbers on the chips do not
  // depend on what is typed.
  const summary = useOnlineOrderSummary();
  useFreshList(onlineOrderKeys.all);
  // Chooses between the two empty texts. Only the "all" queue without a search may say that there
  // are no online orders yet; otherwise the text says that nothing matched.
  const isNarrowed = search !== "" || queue.key !== "all";
  const openOrder = useCallback(
    (id: string) => {
      haptic.selection();
      router.push({ pathname: "/orders/online/[orderId]", params: { orderId: id } });
    },
    [router],
  );

  return (
    <View className="flex-1 bg-background">
      <OnlineOrderHeader
        title="سفارش‌های آنلاین"
        subtitle={list.data && `${faNumber(list.total)} سفارش`}
        backTo="/(tabs)/orders"
      >
        {courierHandOver ? <HandOverButton onPress={() => setIsSettling(true)} /> : null}
      </OnlineOrderHeader>
      <View className="px-4 pt-3">
        <SearchField
          value={searchText}
          onChangeText={setSearchText}
          placeholder="شمارهٔ سفارش، نام یا تلفن مشتری"
          accessibilityLabel="جستجوی سفارش‌های آنلاین"
        />
      </View>
      <FilterRow>
        {ONLINE_ORDER_QUEUES.map((one) => {
          // `one.count` names a field of the summary. A queue without such a field, a summary that
          // has not loaded and a count of 0 are all falsy, so the chip then shows its label alone;
          // a count of 3 is added in brackets.
          const count = one.count && summary.data?.[one.count];
          return (
            <ChoiceChip
              key={one.key}
              label={count ? `${one.label} (${faNumber(count)})` : one.label}
              selected={one.key === queue.key}
              onPress={() => setQueue(one)}
            />
          );
        })}
      </FilterRow>
      <MoneyList
        // Mounts a new list for each queue and search, so that it starts at the top.
        key={`${queue.key} ${search}`}
        query={{
          isLoading: list.isLoading,
          error: list.error,
          // Once the list has data, a refresh also renews the chip counts and waits for both
          // requests. Before that, only the list itself is tried again.
          refetch: () => (list.data ? Promise.all([list.refetch(), summary.refetch()]) : list.refetch()),
        }}
        rows={list.orders}
        keyOf={({ id }) => id}
        renderRow={(order) => <OnlineOrderCard order={order} onPress={openOrder} formatPrice={formatPrice} />}
        empty={
          isNarrowed
            ? { icon: Globe, title: "سفارشی با این جستجو یا صف پیدا نشد." }
            : {
                icon: Globe,
                title: "هنوز سفارش آنلاینی اینجا نیست.",
                message:
                  "سفارش‌هایی که از فروشگاه آنلاین یا ربات می‌رسند اینجا پذیرفته، ارسال و فاکتور می‌شوند. سفارش‌های آنلاینِ قبلی در زبانهٔ «سفارشات» مانده‌اند.",
              }
        }
        footer={<MoreRows pages={list} />}
        onEndReached={() => loadMore(list)}
      />
      <CourierSettlementSheet isOpen={isSettling} onOpenChange={setIsSettling} />
    </View>
  );
}

/** A link can open the screen with one of the queues selected. After that, only the user changes the queue. */
function useQueueFromRoute() {
  const { queue } = useLocalSearchParams<{ queue?: string }>();
  // The initializer runs once, at mount. A missing or unknown key in the route falls back to the
  // first queue, so `queue` is defined as long as the list of queues is not empty.
  return useState(() => ONLINE_ORDER_QUEUES.find(({ key }) => key === queue) ?? ONLINE_ORDER_QUEUES[0]);
}

function HandOverButton({ onPress }: { onPress: () => void }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="تحویل پول پیک"
      onPress={withImpact(onPress)}
      className="min-h-10 flex-row-reverse items-center gap-1 rounded-xl border border-border bg-surface px-2 active:opacity-80"
    >
      <Icon as={HandCoins} size={ICON_SIZE.sm} color="link" />
      <Text className="font-medium text-[12px]">تحویل پول پیک</Text>
    </Pressable>
  );
}
