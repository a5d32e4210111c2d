import { useRouter } from "expo-router";
import ShoppingCart from "lucide-react-native/icons/shopping-cart";
import { useState } from "react";
import { View } from "react-native";
import { useRouteAccess } from "@/core/access/permission-checks";
import { MobileListHeader } from "@/ui/header/list-header";
import { Later } from "@/ui/later";
import { useDebouncedValue } from "@/ui/use-debounced-value";
import { installmentKeys } from "../installments/api";
import { onlineOrderKeys } from "../online/api";
import { orderKeys } from "../order-keys";
import { useOrderStatusCounts } from "../order-queries";
import { useFreshList } from "../use-fresh-list";
import { OrderFilterSheet } from "./order-filter-sheet";
import { OrderList } from "./order-list";
import {
  countOfTab,
  hasFilters,
  queueTitle,
  searchTokensOf,
  sharedRequest,
  statusesOfTab,
} from "./order-list-filters";
import { OnlineHits, OrderTabRow, QueueRow } from "./order-tab-row";
import { ORDER_TABS } from "./order-tabs";
import { type OrderListControl, useOrderListView } from "./use-order-list-view";

const SEARCH_DELAY_MS = 300;
const ORDER_LISTS = orderKeys.lists();
const ONLINE_SUMMARY = onlineOrderKeys.summary();
const INSTALLMENT_REQUESTS = installmentKeys.pending(null);

/** The orders tab. Its list and the numbers on its links are refetched whenever the user comes back to it. */
export function OrdersPage() {
  const router = useRouter();
  const { canOpen } = useRouteAccess();
  const control = useOrderListView();
  const { view, isRestored, followed, setTab, setFilters, leaveQueue } = control;
  const [isSearchOpen, setIsSearchOpen] = useState(false);
  const [isFiltering, setIsFiltering] = useState(false);

  useFreshList(ORDER_LISTS);
  useFreshList(ONLINE_SUMMARY);
  useFreshList(INSTALLMENT_REQUESTS);

  const [lastFollowed, setLastFollowed] = useState(followed);
  if (followed !== lastFollowed) {
    setLastFollowed(followed);
    if (followed) setIsSearchOpen(false);
  }

  const search = (searchQuery: string) => {
    // Leave the work queue, so that the search also finds other orders. After the queue of orders to ship, select the
    // tab that contains these orders, because the user is often looking for one that was just on the screen.
    if (searchQuery && view.attention === "to_ship") setTab("processing");
    if (searchQuery && queueTitle(view)) leaveQueue();
    setFilters({ searchQuery });
  };

  return (
    <View className="flex-1 bg-background">
      <MobileListHeader
        title="سفارشات"
        icon={ShoppingCart}
        searchQuery={view.filters.searchQuery}
        onSearchChange={search}
        searchOpen={isSearchOpen}
        onSearchOpenChange={setIsSearchOpen}
        searchPlaceholder="جستجو با شناسه، نام مشتری یا موبایل"
        onFilterPress={() => setIsFiltering(true)}
        filterActive={isFiltering || hasFilters(view)}
        onAddPress={canOpen("order") ? () => router.push("/order") : undefined}
        addAccessibilityLabel="ثبت سفارش"
      />
      {/* A link mounts `Orders` again: otherwise the next request would still use the old, debounced search text. */}
      <Later>{isRestored ? <Orders key={followed} control={control} /> : null}</Later>
      <OrderFilterSheet isOpen={isFiltering} onClose={() => setIsFiltering(false)} control={control} />
    </View>
  );
}

function Orders({ control }: { control: OrderListControl }) {
  const { canOpen } = useRouteAccess();
  const { view, setTab, leaveQueue } = control;
  const searchText = useDebouncedValue(view.filters.searchQuery, SEARCH_DELAY_MS);
  const counts = useTabCounts(control, searchText);
  const queue = queueTitle(view);
  const [searched] = searchTokensOf(searchText);
  return (
    <>
      {queue ? (
        <QueueRow title={queue} onLeave={leaveQueue} />
      ) : (
        <OrderTabRow tab={view.tab} onChange={setTab} counts={counts} />
      )}
      {searched && canOpen("orders/online") ? <OnlineHits search={searched} /> : null}
      <OrderList control={control} searchText={searchText} counts={counts} />
    </>
  );
}

/** How many orders each tab holds, in the order of the tabs. */
function useTabCounts({ view }: OrderListControl, searchText: string) {
  const { statusFilter } = view.filters;
  const isInTabs = queueTitle(view) === null;
  const statuses = ORDER_TABS.flatMap(({ key }) => statusesOfTab(key, statusFilter));
  const { data } = useOrderStatusCounts(sharedRequest(view, searchText), statuses, { enabled: isInTabs });
  return ORDER_TABS.map(({ key }) => (isInTabs ? countOfTab(key, statusFilter, data) : undefined));
}
