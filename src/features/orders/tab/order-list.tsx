import { FlashList } from "@shopify/flash-list";
import { useQueryClient } from "@tanstack/react-query";
import { useRouter } from "expo-router";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import CircleX from "lucide-react-native/icons/circle-x";
import Funnel from "lucide-react-native/icons/funnel";
import Receipt from "lucide-react-native/icons/receipt";
import { type ComponentProps, useCallback, useMemo } from "react";
import { RefreshControl } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { loadMore } from "@/core/load-more";
import { withoutRepeats } from "@/core/without-repeats";
import type { OrderListItem } from "@/domain/orders/records";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { AppButton } from "@/ui/app-button";
import { withSelection } from "@/ui/haptic";
import { ListLoading, ListNotice, useListRefresh } from "@/ui/list/list-states";
import { MoreRows } from "@/ui/list/more-rows";
import { LIST_PADDING, RowGap } from "@/ui/list/record-list";
import { useBackToTop } from "@/ui/list/use-back-to-top";
import { orderKeys } from "../order-keys";
import { useOrderPages } from "../order-queries";
import { OrderCard } from "./order-card";
import { hasFilters, listRequest, queueTitle, searchTokensOf, type TabCount } from "./order-list-filters";
import { ORDER_TABS } from "./order-tabs";
import type { OrderListControl } from "./use-order-list-view";

type OrderListProps = {
  control: OrderListControl;
  searchText: string;
  /** In the order of the tabs. */
  counts: readonly (TabCount | undefined)[];
};

export function OrderList({ control, searchText, counts }: OrderListProps) {
  const { view, setTab, clearAllFilters } = control;
  const client = useQueryClient();
  const isSearched = searchTokensOf(searchText).length > 0;
  const isInNoTab = counts.every((one) => one?.count === 0);
  const request = listRequest(view, searchText);
  // Orders with a status that this version of the app does not know are in no tab, but a search must find them.
  if (isSearched && isInNoTab && view.filters.statusFilter === "all") request.status = undefined;
  const canMatch = request.status?.length !== 0;
  const pages = useOrderPages(request, { enabled: canMatch });
  const refresh = useListRefresh(async () => {
    void client.invalidateQueries({ queryKey: orderKeys.lists() });
    return canMatch && pages.refetch({ cancelRefetch: false });
  });
  const orders = useMemo(
    () => withoutRepeats(pages.data?.pages.flatMap((page) => page.orders) ?? [], ({ id }) => id),
    [pages.data],
  );

  if (pages.isLoading) return <ListLoading text="در حال بارگذاری سفارشات..." />;

  const isFiltered = hasFilters(view);
  const isNarrowed = isFiltered || view.filters.searchQuery.trim() !== "";
  const clearButton = (
    <AppButton
      variant="outline"
      className="mt-3 px-6"
      icon={CircleX}
      label="پاک‌کردن فیلترها"
      onPress={clearAllFilters}
    />
  );
  const notice = (props: Omit<ComponentProps<typeof ListNotice>, "refresh">) => (
    <ListNotice {...props} refresh={refresh}>
      {props.children ?? (isNarrowed ? clearButton : null)}
    </ListNotice>
  );
  if (pages.error && orders.length === 0) {
    const message = getUserFacingErrorMessage(pages.error);
    const refreshLabel = "تلاش دوباره";
    return notice({
      icon: CircleAlert,
      tone: "danger",
      title: "خطا در بارگذاری سفارشات",
      message,
      refreshLabel,
    });
  }
  if (orders.length > 0) {
    const listed = JSON.stringify(request);
    return <OrderRows orders={orders} pages={pages} listed={listed} refresh={refresh} />;
  }

  const queue = queueTitle(view);
  if (queue) return notice({ icon: Funnel, title: "این صف خالی است", message: `${queue} باقی نمانده است` });
  if (!isSearched && isInNoTab) {
    const message = "برای شروع یک سفارش جدید ثبت کنید";
    return notice({ icon: Receipt, title: "هیچ سفارشی یافت نشد", message });
  }
  // The user may be searching in the wrong tab: offer one that has matches.
  const found = ORDER_TABS.map((tab, index) => ({ ...tab, count: counts[index]?.count ?? 0 })).find(
    ({ key, count }) => isSearched && key !== view.tab && count > 0,
  );
  const unfound = isNarrowed ? "با فیلتر فعلی نتیجه‌ای ندارید" : undefined;
  return notice({
    icon: Funnel,
    title: "سفارشی برای این تب وجود ندارد",
    message: found
      ? `${isFiltered ? "با فیلتر فعلی " : ""}در «${found.label}» ${faNumber(found.count)} سفارش هست`
      : unfound,
    children: found && (
      <>
        <AppButton
          variant="outline"
          className="mt-3 px-6"
          label={`رفتن به «${found.label}»`}
          onPress={withSelection(() => setTab(found.key))}
        />
        {isFiltered ? clearButton : null}
      </>
    ),
  });
}

type OrderRowsProps = {
  orders: OrderListItem[];
  pages: ReturnType<typeof useOrderPages>;
  /** Identifies what is listed. When it changes, the list scrolls to the top. */
  listed: string;
  refresh: ReturnType<typeof useListRefresh>;
};

function OrderRows({ orders, pages, listed, refresh }: OrderRowsProps) {
  const router = useRouter();
  const { formatPrice } = usePriceFormatter();
  const list = useBackToTop<OrderListItem>(listed, pages.isPlaceholderData);
  const open = useCallback((order: OrderListItem) => router.push(`/orders/${order.id}`), [router]);
  return (
    <FlashList
      ref={list}
      data={orders}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => <OrderCard order={item} onPress={open} formatPrice={formatPrice} />}
      ItemSeparatorComponent={RowGap}
      ListFooterComponent={<MoreRows pages={pages} />}
      // Otherwise the list would keep the visible rows in place, and a newly saved order above them out of view.
      maintainVisibleContentPosition={{ disabled: true }}
      onEndReachedThreshold={0.5}
      onEndReached={() => loadMore(pages)}
      contentContainerStyle={LIST_PADDING}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      refreshControl={<RefreshControl refreshing={refresh.isRefreshing} onRefresh={refresh.refresh} />}
    />
  );
}
