/*
 * Draws a pending installment request as a card: customer, order number, a line about the terms,
 * three amounts and, for users who may decide, the buttons to approve or reject. The card loads
 * and changes nothing itself; taps go to the callbacks from the parent. The details and the
 * buttons are separate touch areas, and the order number is formatted once for both.
 */
import { Pressable, View } from "react-native";
import { formatJalali } from "@/domain/dates/format-jalali";
import { INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import { formatOrderNumber } from "@/domain/orders/order-number";
import { faNumber } from "@/domain/text/fa-number";
import { AppButton } from "@/ui/app-button";
import { withImpact } from "@/ui/haptic";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { Metric, Metrics } from "../metric";
import type { PendingInstallmentRequest } from "./api";

type InstallmentRequestCardProps = {
  request: PendingInstallmentRequest;
  formatPrice: (amount: number) => string;
  onOpen: () => void;
  /** Undefined if the user has no permission to decide on requests. */
  onApprove?: () => void;
  /**
   * Has an effect only together with `onApprove`, because the whole row of buttons depends on that
   * one.
   */
  onReject?: () => void;
};

/**
 * The decision buttons sit outside the pressable, so tapping one doesn't also open the order. The
 * pressable has a label and value of its own, which give a screen reader the order number,
 * customer and total in place of the separate texts inside.
 */
export function InstallmentRequestCard(props: InstallmentRequestCardProps) {
  const { request, formatPrice, onOpen } = props;
  const { colors } = useTheme();
  const number = formatOrderNumber(request.orderNumber, "fa");
  return (
    <View className="rounded-2xl border border-border bg-surface">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`سفارش ${number}`}
        accessibilityValue={spokenValue("", request.customer?.name, formatPrice(request.total))}
        onPress={onOpen}
        className="gap-3 p-3.5 active:opacity-75"
      >
        <View>
          <View className="flex-row-reverse items-center justify-between gap-3">
            <Text numberOfLines={1} className="shrink font-medium">
              {request.customer?.name ?? "مشتری"}
            </Text>
            <Text className="font-num-medium text-[13px] text-muted-foreground">{number}</Text>
          </View>
          <Text className="font-num text-[12px] text-muted-foreground">{termsLine(request)}</Text>
        </View>
        <Metrics>
          <Metric label="مبلغ سفارش" value={formatPrice(request.total)} />
          <Metric
            label={INSTALLMENT_SALE_LABELS.downPayment}
            value={formatPrice(request.downPayment)}
            tone={colors.moneyIn}
          />
          <Metric label="مبلغ اقساطی" value={formatPrice(request.financedAmount)} />
        </Metrics>
      </Pressable>
      <Decision {...props} number={number} />
    </View>
  );
}

/**
 * Empty parts are removed before joining, so no separator is left dangling: a request with no
 * terms name, 6 installments and 0 guarantees gives only the count and the date, with one dot
 * between them.
 */
function termsLine({ terms, installmentCount, requestedAt, guarantees }: PendingInstallmentRequest): string {
  return [
    terms?.name,
    installmentCount ? `${faNumber(installmentCount)} قسط` : "",
    formatJalali(requestedAt),
    guarantees > 0 ? `${faNumber(guarantees)} ضمانت` : "",
  ]
    .filter(Boolean)
    .join(" · ");
}

/**
 * Without `onApprove` nothing is drawn, not even the padding. With it alone, the approve button
 * stretches over the full width; with both, the two share the row equally.
 */
function Decision({ number, onApprove, onReject }: InstallmentRequestCardProps & { number: string }) {
  // Both buttons go through this wrapper, so they respond to a press in the same way.
  const deciding = (decide: () => void) => withImpact(decide);
  if (!onApprove) return null;
  // The visible labels are the same on every card, so the accessibility labels add the order
  // number to tell the requests apart.
  return (
    <View className="flex-row-reverse gap-2.5 px-3.5 pb-3.5">
      {onReject ? (
        <AppButton
          variant="remove"
          label="رد درخواست"
          accessibilityLabel={`${INSTALLMENT_SALE_LABELS.reject} سفارش ${number}`}
          onPress={deciding(onReject)}
          className="flex-1"
        />
      ) : null}
      <AppButton
        label="تأیید قرارداد"
        accessibilityLabel={`${INSTALLMENT_SALE_LABELS.approve} سفارش ${number}`}
        onPress={deciding(onApprove)}
        className="flex-1"
      />
    </View>
  );
}
