/*
 * Loads the order named in the route and shows it with the tasks that are open to the user.
 * `OnlineOrderScreen` handles loading, failure and the header, and mounts `KnownOrder` once there
 * is an order. There, `offeredTasks` derives one next task and a list of others from the order and
 * the user's rights; the bar and the sheet of further actions both lead to `begin`, which either
 * sends a request at once or opens the task's sheet.
 */
import { useLocalSearchParams } from "expo-router";
import CircleAlert from "lucide-react-native/icons/circle-alert";
import { useState } from "react";
import { RefreshControl, ScrollView, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { getUserFacingErrorMessage } from "@/core/errors";
import { formatJalaliDateTime } from "@/domain/dates/format-jalali";
import { CHANNEL_LABELS, onlineOrderLabel, onlineOrderState } from "@/domain/orders/online-order";
import type { OnlineOrderDetail } from "@/domain/orders/online-order-records";
import { ListLoading, ListNotice, type ListRefresh, useListRefresh } from "@/ui/list/list-states";
import { useOnlineOrder } from "./api";
import { MoreActionsSheet } from "./more-actions-sheet";
import { OnlineOrderHeader } from "./online-order-header";
import { OrderBody } from "./order-body";
import { joinedByDots } from "./order-facts";
import { type OnlineOrderTask, offeredTasks } from "./order-tasks";
import { ToneChip } from "./order-widgets";
import { useOnlineOrderPermissions } from "./permissions";
import { TaskBar } from "./task-bar";
import { type OpenTask, TaskSheet } from "./task-sheet";
import { useOrderRequests } from "./use-order-requests";

/**
 * Replaces the usual bottom padding of 24 when the task bar is shown, so that the end of the order
 * can scroll clear of it. With a bottom inset of 34, the padding is 174 with the bar and 58
 * without.
 */
const ROOM_FOR_BAR = 140;

/** An order from the shop's site or its bot, and what can be done with it now. */
export function OnlineOrderScreen() {
  const { orderId } = useLocalSearchParams<{ orderId?: string }>();
  const { data: order, isLoading, error, refetch } = useOnlineOrder(orderId);
  const refresh = useListRefresh(refetch);
  // An order that is already known stays on screen when a refetch fails; the error notice appears
  // only if there is nothing else to show. The key on `KnownOrder` gives each order its own state,
  // so an open task never carries over to another order.
  return (
    <View className="flex-1 bg-background">
      <OnlineOrderHeader
        title={onlineOrderLabel(order?.number)}
        subtitle={
          order &&
          joinedByDots(CHANNEL_LABELS[order.channel] ?? order.channel, formatJalaliDateTime(order.createdAt))
        }
        backTo="/orders/online"
      >
        {order ? <ToneChip {...onlineOrderState(order)} /> : null}
      </OnlineOrderHeader>
      {order ? <KnownOrder key={order.id} order={order} refresh={refresh} /> : null}
      {isLoading ? <ListLoading text="در حال بارگذاری سفارش..." /> : null}
      {error && !order && !isLoading ? (
        <ListNotice
          icon={CircleAlert}
          tone="danger"
          title={getUserFacingErrorMessage(error, "دریافت سفارش ناموفق بود")}
          refreshLabel="تلاش دوباره"
          refresh={refresh}
        />
      ) : null}
    </View>
  );
}

function KnownOrder({ order, refresh }: { order: OnlineOrderDetail; refresh: ListRefresh }) {
  const can = useOnlineOrderPermissions();
  // Computed on each render, so the offered tasks follow the order as soon as it is refetched.
  const { next, others } = offeredTasks(order, can);
  const [isChoosing, setIsChoosing] = useState(false);
  // Null only until the first sheet is opened. Closing sets `isOpen` to false and keeps the name,
  // so `TaskSheet` stays mounted and still knows which task it is closing.
  const [task, setTask] = useState<OpenTask | null>(null);
  const requests = useOrderRequests(order.id);
  const bottomInset = useSafeAreaInsets().bottom;
  const hasBar = next !== null || others.length > 0;

  const begin = (name: OnlineOrderTask) => {
    setIsChoosing(false);
    // These two tasks need no input and therefore have no sheet. The check also narrows `name` to
    // the keys that are used on `requests`.
    if (name === "reserve" || name === "verifyPayment") void requests[name]();
    else setTask({ name, isOpen: true });
  };
  // A sheet may report its closing late: this must not close the sheet of another task that was opened since.
  const close = (name: OnlineOrderTask) =>
    setTask((last) => (last?.name === name ? { ...last, isOpen: false } : last));
  return (
    <>
      <ScrollView
        refreshControl={<RefreshControl refreshing={refresh.isRefreshing} onRefresh={refresh.refresh} />}
        contentContainerStyle={{ padding: 16, paddingBottom: bottomInset + (hasBar ? ROOM_FOR_BAR : 24) }}
      >
        <OrderBody data={order} can={can} />
      </ScrollView>
      {hasBar ? (
        <TaskBar
          next={next}
          onNext={begin}
          onMore={others.length > 0 ? () => setIsChoosing(true) : undefined}
        />
      ) : null}
      <MoreActionsSheet isOpen={isChoosing} onOpenChange={setIsChoosing} tasks={others} onSelect={begin} />
      {task ? <TaskSheet task={task} onClose={close} order={order} can={can} /> : null}
    </>
  );
}
