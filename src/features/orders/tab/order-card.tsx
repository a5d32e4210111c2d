/*
 * Draws one order of a list as a pressable card: number, date and status at the top, customer and
 * total in the middle, and a row of chips below. It holds no state and fetches nothing. The codes
 * in the order record are looked up in label tables, the total goes through the formatter passed
 * in, and a press hands the same record back to the caller. In the bottom row the channel chip is
 * fixed, while those for a new receipt, a return and several shipments appear only when they
 * apply.
 */
import Banknote from "lucide-react-native/icons/banknote";
import Package from "lucide-react-native/icons/package";
import Receipt from "lucide-react-native/icons/receipt";
import Store from "lucide-react-native/icons/store";
import Undo2 from "lucide-react-native/icons/undo-2";
import User from "lucide-react-native/icons/user";
import { memo } from "react";
import { Pressable, View } from "react-native";
import { formatOrderNumber } from "@/domain/orders/order-number";
import type { OrderListItem } from "@/domain/orders/records";
import {
  orderChannelLabels,
  orderStatusLabels,
  paymentStatusLabels,
  showsPaymentStatus,
} from "@/domain/orders/status";
import { faNumber } from "@/domain/text/fa-number";
import type { usePriceFormatter } from "@/money/price-formatter";
import { PriceText } from "@/money/price-text";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { type ChipTone, StatusChip, useChipTone } from "@/ui/list/status-chip";
import { Text } from "@/ui/text";
import { orderCustomerName } from "../customer-name";
import { orderDate } from "../order-dates";
import { orderStatusTone } from "../order-status-tone";

type OrderCardProps = {
  order: OrderListItem;
  /**
   * Gets the whole order, so one function can serve every card and no row needs a closure of its
   * own.
   */
  onPress: (order: OrderListItem) => void;
  /**
   * Called with the order's own currency code, so cards in one list may show different currencies.
   */
  formatPrice: ReturnType<typeof usePriceFormatter>["formatPrice"];
};

/**
 * `memo` compares the three props by identity. A card is skipped when its list renders again only
 * if the order object and both functions are the same ones as before, so a function created on
 * each render would redraw every card. An order changed in place would keep its old look, because
 * its identity stays the same.
 */
export const OrderCard = memo(function OrderCard({ order, onPress, formatPrice }: OrderCardProps) {
  // A code without a label still gets a readable chip: "نامشخص" for the status and the channel,
  // "—" for the payment status. `shipments` must be an array, since its length is read: none or
  // one shows no shipment chip, and two show a chip with the number 2 in Persian form.
  const { status, paymentStatus, orderChannel, shipments } = order;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => onPress(order)}
      className="gap-3 rounded-2xl border border-border bg-surface p-3.5 active:opacity-75"
    >
      <View className="flex-row-reverse flex-wrap items-start justify-between gap-2">
        <View>
          <Text className="font-num-bold text-[15px]">{`سفارش ${formatOrderNumber(order.orderNumber, "fa")}`}</Text>
          <Text className="font-num text-[12px] text-muted-foreground">{orderDate(order.createdAt)}</Text>
        </View>
        <View className="flex-row-reverse flex-wrap items-center gap-1.5">
          <StatusChip tone={orderStatusTone(status)} label={orderStatusLabels[status] ?? "نامشخص"} />
          {showsPaymentStatus(status, paymentStatus) ? (
            <SmallChip label={paymentStatusLabels[paymentStatus] ?? "—"} />
          ) : null}
        </View>
      </View>
      <View className="flex-row-reverse items-center justify-between gap-4">
        <View className="min-w-0 flex-1 flex-row-reverse items-center gap-1.5">
          <Icon as={User} size={ICON_SIZE.sm} color="mutedForeground" />
          <Text numberOfLines={1} className="shrink font-num text-[13px] text-muted-foreground">
            {orderCustomerName(order)}
          </Text>
        </View>
        <View className="flex-row-reverse items-center gap-1.5">
          <Icon as={Banknote} size={ICON_SIZE.sm} color="mutedForeground" />
          <PriceText className="font-num-medium">{formatPrice(order.total, order.currencyCode)}</PriceText>
        </View>
      </View>
      <View className="flex-row-reverse flex-wrap gap-1.5">
        <SmallChip icon={Store} label={orderChannelLabels[orderChannel] ?? "نامشخص"} />
        {order.hasPendingPaymentReceipt ? (
          <NoticeChip tone="accent" icon={Receipt} label="رسید جدید" />
        ) : null}
        {order.hasReturn ? <NoticeChip tone="warning" icon={Undo2} label="مرجوعی" /> : null}
        {shipments.length > 1 ? (
          <SmallChip icon={Package} label={`${faNumber(shipments.length)} مرسوله`} />
        ) : null}
      </View>
    </Pressable>
  );
});

/** A neutral chip, for plain information. */
function SmallChip({ icon, label }: { icon?: IconComponent; label: string }) {
  // The icon is optional because the payment status chip has only a label.
  return (
    <View className="flex-row-reverse items-center gap-1 rounded-full border border-border px-2.5 py-0.5">
      {icon ? <Icon as={icon} size={ICON_SIZE.xs} color="mutedForeground" /> : null}
      <Text className="font-num text-[12px] leading-[18px] text-muted-foreground">{label}</Text>
    </View>
  );
}

/** A coloured chip, for something that needs attention. */
function NoticeChip({ tone, icon, label }: { tone: ChipTone; icon: IconComponent; label: string }) {
  // The border takes the ink colour only in the "accent" tone, which outlines the new receipt
  // chip. The "warning" chip for a return has a border in its fill colour: it can't be seen, but
  // its width keeps the chip the same size as its neighbours.
  const { fill, ink } = useChipTone(tone);
  return (
    <View
      className="flex-row-reverse items-center gap-1 rounded-full border px-2.5 py-0.5"
      style={{ backgroundColor: fill, borderColor: tone === "accent" ? ink : fill }}
    >
      <Icon as={icon} size={ICON_SIZE.xs} color={ink} />
      <Text className="font-medium text-[12px] leading-[18px]" style={{ color: ink }}>
        {label}
      </Text>
    </View>
  );
}
