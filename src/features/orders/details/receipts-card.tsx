/*
 * Shows the payment receipts of an order, each with its amount, status, sending time and, if there
 * is one, the reason for its rejection. A single permission decides whether a row can be pressed
 * and whether it says what a press does. The review itself happens outside: a press only hands the
 * receipt to the caller.
 */
import { View } from "react-native";
import Animated from "react-native-reanimated";
import type { OrderPaymentReceipt } from "@/domain/orders/records";
import { type PaymentReceiptStatus, paymentReceiptStatusLabels } from "@/domain/orders/status";
import { PriceText } from "@/money/price-text";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { type ChipTone, StatusChip } from "@/ui/list/status-chip";
import { InfoRow, SectionCard } from "@/ui/section-card";
import { Text } from "@/ui/text";
import { orderDateTime } from "../order-dates";
import { MOVING_ROW } from "./moving-row";
import type { OrderView } from "./use-order-view";

/**
 * Partial on purpose: a status without an entry, such as PENDING_REVIEW, gets the "warning" tone
 * where the chip is drawn.
 */
const TONES: Partial<Record<PaymentReceiptStatus, ChipTone>> = { ACCEPTED: "success", REJECTED: "danger" };

type ReceiptsCardProps = { view: OrderView; onOpen: (receipt: OrderPaymentReceipt) => void };

/** Pictures of bank transfers that the customer has sent. */
export function ReceiptsCard({ view: { order, formatPrice, may }, onOpen }: ReceiptsCardProps) {
  // Users without this permission still see every row with its details, but the rows are disabled
  // and carry no hint.
  const canReview = may("payments.review_receipts");
  return (
    <SectionCard title="رسیدهای پرداخت مشتری">
      {order.paymentReceipts?.map((receipt) => {
        const { id, status, amount, submittedAt, rejectReason } = receipt;
        // A status without a label is shown as its raw value, so neither the chip nor the screen
        // reader text is left blank.
        const label = paymentReceiptStatusLabels[status] ?? status;
        return (
          <Animated.View key={id} {...MOVING_ROW}>
            <AnimatedPressable
              accessibilityRole="button"
              accessibilityLabel={`رسید ${label} به مبلغ ${formatPrice(amount)}`}
              disabled={!canReview}
              onPress={() => onOpen(receipt)}
              className="gap-2 rounded-xl bg-surface-secondary p-3"
            >
              <View className="flex-row-reverse items-center justify-between gap-3">
                <PriceText>{formatPrice(amount)}</PriceText>
                <StatusChip tone={TONES[status] ?? "warning"} label={label} />
              </View>
              <InfoRow label="زمان ارسال" value={orderDateTime(submittedAt)} />
              {rejectReason ? <InfoRow label="دلیل رد" value={rejectReason} /> : null}
              {canReview ? <WhatToDo isPending={status === "PENDING_REVIEW"} /> : null}
            </AnimatedPressable>
          </Animated.View>
        );
      })}
    </SectionCard>
  );
}

/**
 * A receipt that has already been decided can still be opened, so the hint changes from reviewing
 * to viewing the picture and loses its emphasis.
 */
const WhatToDo = ({ isPending }: { isPending: boolean }) => (
  <Text className={cn("text-[13px]", isPending ? "font-medium text-link" : "text-muted-foreground")}>
    {isPending ? "بررسی رسید" : "مشاهده تصویر رسید"}
  </Text>
);
