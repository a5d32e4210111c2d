/*
 * Lists the payments of an order in the order in which they arrive, or a short text if there are
 * none. PaymentsCard handles the list and its dividers, and PaymentRow derives the look of one
 * payment from its status and direction.
 */
import { View } from "react-native";
import Animated from "react-native-reanimated";
import { paymentRowLabel } from "@/domain/orders/deposit";
import type { OrderPayment } from "@/domain/orders/records";
import { MINUS } from "@/domain/text/fa-number";
import { PriceText } from "@/money/price-text";
import { EmptyText, SectionCard } from "@/ui/section-card";
import { Text } from "@/ui/text";
import { orderDateTime } from "../order-dates";
import { MOVING_ROW } from "./moving-row";
import type { OrderView } from "./use-order-view";

/**
 * "SUCCEEDED" is handled in PaymentRow; any other status missing here is shown as failed.
 */
const UNFINISHED: Record<string, string> = { PENDING: "در انتظار تایید", CANCELLED: "لغوشده" };

/**
 * The divider sits inside the animated wrapper of the row below it, so the two stay together, and
 * the first row has none.
 */
export function PaymentsCard({ view: { order, formatPrice } }: { view: OrderView }) {
  return (
    <SectionCard title="تاریخچه پرداخت">
      {order.payments.length === 0 ? <EmptyText text="پرداختی ثبت نشده است" /> : null}
      {order.payments.map((payment, index) => (
        <Animated.View key={payment.id} {...MOVING_ROW}>
          {index > 0 ? <View className="mb-3 h-px bg-separator" /> : null}
          <PaymentRow payment={payment} formatPrice={formatPrice} />
        </Animated.View>
      ))}
    </SectionCard>
  );
}

type PaymentRowProps = { payment: OrderPayment; formatPrice: OrderView["formatPrice"] };

/**
 * Colour and sign are decided separately. A succeeded outgoing payment has a minus and the
 * money-out colour; a pending one keeps the minus but is muted, as no money has moved yet. The
 * amount is formatted in the payment's own currency.
 */
function PaymentRow({ payment, formatPrice }: PaymentRowProps) {
  const { status, direction, createdAt, amount, currencyCode } = payment;
  const isReceived = status === "SUCCEEDED";
  const isOut = direction === "OUT";
  const time = orderDateTime(createdAt);
  const tone = isReceived ? (isOut ? "text-money-out" : "text-money-in") : "text-muted-foreground";
  return (
    <View className="flex-row-reverse items-center justify-between gap-3">
      <View className="min-w-0 flex-1">
        <Text className="font-medium text-[13px]">{paymentRowLabel(payment)}</Text>
        <Text className="font-num text-[12px] text-muted-foreground">
          {isReceived ? time : `${time} · ${UNFINISHED[status] ?? "ناموفق"}`}
        </Text>
      </View>
      <PriceText className={`font-num-medium ${tone}`} unitClassName={tone}>
        {`${isOut ? MINUS : ""}${formatPrice(amount, currencyCode)}`}
      </PriceText>
    </View>
  );
}
