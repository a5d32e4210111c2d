/*
 * Shows one order, chosen by the route parameters, from loading to the full page. The page
 * component checks the id, the next one runs the query and picks between skeleton, failure and
 * order, and the last one is mounted only once there is data. That last component creates the work
 * object and hands the same one to the content, the step bar and the sheets, so they all act on
 * shared state. The query travels along to drive pull-to-refresh and the dimming during other
 * refetches.
 */
import { useLocalSearchParams } from "expo-router";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import { useEffect, useRef, useState } from "react";
import { RefreshControl, ScrollView, View } from "react-native";
import { isRefusedForReason } from "@/core/http/reply";
import { formatOrderNumber } from "@/domain/orders/order-number";
import type { OrderDetail } from "@/domain/orders/records";
import { MoneyScope } from "@/money/money-scope";
import { HeaderBackButton } from "@/ui/header/header-back-button";
import { MobileScreenHeader, MobileScreenHeaderActionButton } from "@/ui/header/screen-header";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Later } from "@/ui/later";
import { ListFailure, type ListRefresh, useListRefresh } from "@/ui/list/list-states";
import { Text } from "@/ui/text";
import { useSafeBack } from "@/ui/use-safe-back";
import { useOrder } from "../order-queries";
import { OrderContent } from "./order-content";
import { OrderDetailsSkeleton } from "./order-details-skeleton";
import { OrderSheets } from "./order-sheets";
import { OrderStepBar } from "./order-step-bar";
import { ReceiptHost } from "./receipt-host";
import { useOrderWork } from "./use-order-work";

/** Assumed height of the bottom bar until it has been measured. */
const BAR_HEIGHT = 96;

export function OrderDetailsPage() {
  const params = useLocalSearchParams<{ orderId: string; openReceipt?: string }>();
  // `parseInt` reads leading digits, so "12abc" gives 12, while a missing or wordy parameter gives
  // NaN.
  const orderId = Number.parseInt(params.orderId, 10);
  // The comparison is negated on purpose: NaN > 0 is false, so this catches NaN as well as zero
  // and negative ids. Writing `orderId <= 0` would let NaN through.
  if (!(orderId > 0)) {
    return (
      <View className="flex-1 items-center justify-center bg-background p-8">
        <Text className="text-center">شناسه سفارش نامعتبر است</Text>
      </View>
    );
  }
  // The key makes React mount a new component when the id changes, so state of one order, such as
  // the measured bar height, is not carried over to the next. Only the exact text "1" asks for the
  // receipt to be opened.
  return <OrderDetails key={orderId} orderId={orderId} opensReceipt={params.openReceipt === "1"} />;
}

/**
 * The query result and the refresh helpers in one object, because the failure view needs the error
 * and the refresh together.
 */
type OrderQuery = ReturnType<typeof useOrder> & ListRefresh;

function OrderDetails({ orderId, opensReceipt }: { orderId: number; opensReceipt: boolean }) {
  const order = useOrder(orderId);
  // The refresh helpers are spread last, so they win if a name occurs in both objects.
  const query = { ...order, ...useListRefresh(order.refetch) };
  // Data is checked before loading and errors. An order that is already known therefore stays
  // mounted during a refetch, and also if that refetch fails while the data is kept.
  if (order.data) {
    const known = <KnownOrder order={order.data} query={query} opensReceipt={opensReceipt} />;
    // An order from before the shop changed its currency is shown and paid in its old currency.
    const currency = order.data.currencyCode;
    // With no currency code the order is rendered without a scope of its own. The two results
    // differ in their outer element, so a code that appears or disappears between fetches would
    // remount the page and reset its state.
    return currency ? <MoneyScope currency={currency}>{known}</MoneyScope> : known;
  }
  return (
    <View className="flex-1 bg-background">
      <Header />
      {order.isLoading ? (
        <ScrollView>
          <Later>
            <OrderDetailsSkeleton />
          </Later>
        </ScrollView>
      ) : (
        <ListFailure title="خطا در دریافت سفارش" error={query.error} refresh={query} />
      )}
    </View>
  );
}

type KnownOrderProps = { order: OrderDetail; query: OrderQuery; opensReceipt: boolean };

/**
 * An error that `isRefusedForReason` accepts replaces the scrolling content, even though an order
 * is at hand. Other errors leave the order on the page. The header, step bar and sheets are
 * rendered in both cases.
 */
function KnownOrder({ order, query, opensReceipt }: KnownOrderProps) {
  const work = useOrderWork(order, opensReceipt);
  // The step bar reports its real height through `setBarHeight`. The content gets 24 more as
  // bottom padding, so it starts with 96 + 24 = 120 and its last card can scroll clear of the bar.
  const [barHeight, setBarHeight] = useState(BAR_HEIGHT);
  const scroller = useRef<ScrollView>(null);
  const returnCount = order.returnRequests?.length ?? 0;
  // The buttons for the next steps of a new return are at the top, so scroll there from wherever the user was before.
  useEffect(() => {
    // The effect also runs on mount and whenever the count changes in either direction, but not on
    // a refetch with the same count. The ref is null while the failure view takes the place of the
    // scroll view.
    if (returnCount > 0) scroller.current?.scrollTo({ y: 0, animated: false });
  }, [returnCount]);
  return (
    <View className="flex-1 overflow-hidden bg-background">
      <Header orderNumber={order.orderNumber} onMore={work.showActions} />
      {isRefusedForReason(query.error) ? (
        <ListFailure title="خطا در دریافت سفارش" error={query.error} refresh={query} />
      ) : (
        <ScrollView
          ref={scroller}
          refreshControl={<RefreshControl refreshing={query.isRefreshing} onRefresh={query.refresh} />}
          contentContainerStyle={{ padding: 16, paddingBottom: barHeight + 24 }}
        >
          <OrderContent work={work} isPending={query.isFetching && !query.isRefreshing} />
        </ScrollView>
      )}
      <OrderStepBar work={work} onMeasure={setBarHeight} />
      <ReceiptHost view={work.view} ref={work.sharing.host} />
      <OrderSheets work={work} />
    </View>
  );
}

/**
 * Both props are absent while no order is known. The header then has no actions button, since
 * there is no order to act on, but going back still works.
 */
function Header({ orderNumber, onMore }: { orderNumber?: string; onMore?: () => void }) {
  const goBack = useSafeBack("/orders");
  return (
    <MobileScreenHeader
      centerContent={
        <>
          <Text
            accessibilityRole="header"
            numberOfLines={1}
            className="font-medium text-[16px] leading-[24px]"
          >
            جزئیات سفارش
          </Text>
          <Text numberOfLines={1} className="font-num text-[12px] leading-[18px] text-muted-foreground">
            {formatOrderNumber(orderNumber, "fa")}
          </Text>
        </>
      }
      rightAction={<HeaderBackButton onPress={goBack} />}
      leftAction={
        onMore ? (
          <MobileScreenHeaderActionButton accessibilityLabel="عملیات سفارش" onPress={onMore}>
            <Icon as={Ellipsis} size={ICON_SIZE.lg} />
          </MobileScreenHeaderActionButton>
        ) : null
      }
    />
  );
}
