/*
 * Renders one order of the list as a pressable card with its customer, state, origin, payment and
 * total. The payment line comes from `paymentTags`, which joins the facts that apply to the order.
 * The visible texts are also handed to the screen reader as one label and value, so a change to
 * the card's content usually has to be made in both places.
 */
import { memo } from "react";
import { Pressable, View } from "react-native";
import { CHANNEL_LABELS, isPositive, onlineOrderLabel, onlineOrderState } from "@/domain/orders/online-order";
import type { OnlineOrderListItem } from "@/domain/orders/online-order-records";
import type { usePriceFormatter } from "@/money/price-formatter";
import { PriceText } from "@/money/price-text";
import { cn } from "@/ui/cn";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { dayText, joinedByDots } from "./order-facts";
import { ToneChip } from "./order-widgets";

type OnlineOrderCardProps = {
  order: OnlineOrderListItem;
  /**
   * Receives the id, so that a list can give the same function to all its cards. A new function on
   * each render would defeat `memo`, which compares props by identity; the same holds for
   * `formatPrice`.
   */
  onPress: (id: string) => void;
  formatPrice: ReturnType<typeof usePriceFormatter>["formatPrice"];
};

export const OnlineOrderCard = memo(function OnlineOrderCard(props: OnlineOrderCardProps) {
  const { order, onPress, formatPrice } = props;
  const { id, number, customerName, channel, shippingMethod, currency } = order;
  const state = onlineOrderState(order);
  const label = onlineOrderLabel(number);
  // Uses `||` and not `??`, because an order without tags yields an empty string, which must fall
  // through to the payment method and then to the text for "no advance payment".
  const payment = paymentTags(order, formatPrice) || order.paymentMethod || "بدون پیش‌پرداخت";
  const price = formatPrice(order.total, currency);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${label}، ${state.label}`}
      accessibilityValue={spokenValue(label, customerName || "مشتری مهمان", price, payment)}
      onPress={() => onPress(id)}
      className={cn(
        "gap-2 rounded-2xl border border-border bg-surface p-3.5 active:opacity-75",
        order.status === "CANCELLED" && "opacity-70",
      )}
    >
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text numberOfLines={1} className="min-w-0 flex-1 font-medium">
          {customerName || "مشتری مهمان"}
        </Text>
        <ToneChip {...state} />
      </View>
      <Text numberOfLines={1} className="font-num text-[12px] text-muted-foreground">
        {joinedByDots(label, CHANNEL_LABELS[channel] ?? channel, dayText(order.orderDate), shippingMethod)}
      </Text>
      <View className="flex-row-reverse items-center justify-between gap-3">
        {/* This text wraps, because a truncated amount would read as another amount. */}
        <Text className="min-w-0 flex-1 font-num text-[12px] text-muted-foreground">{payment}</Text>
        <PriceText>{price}</PriceText>
      </View>
    </Pressable>
  );
});

/**
 * Tags that do not apply are passed as false. A cash on delivery order with an advance of 500 and
 * no proofs gets two tags: the one for cash on delivery and the advance with its formatted price.
 */
function paymentTags(order: OnlineOrderListItem, formatPrice: OnlineOrderCardProps["formatPrice"]): string {
  const { cashOnDelivery, installment, pendingProofs, advancesReceived, currency } = order;
  return joinedByDots(
    cashOnDelivery && "پرداخت در محل",
    installment && (installment.rejected ? "اقساط ردشده" : "درخواست اقساطی"),
    pendingProofs > 0 && "رسید در انتظار بررسی",
    isPositive(advancesReceived) && `پیش‌پرداخت ${formatPrice(advancesReceived, currency)}`,
  );
}
