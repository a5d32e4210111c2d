/*
 * Draws one installment of a plan as a card: number and status on top, due date and amount below,
 * and a collect button if the parent passes a handler. It keeps no state and loads nothing, so
 * colours and texts follow from the installment on each render. Pressing the button just calls the
 * handler, which leaves the collecting to the parent.
 */
import HandCoins from "lucide-react-native/icons/hand-coins";
import { View } from "react-native";
import { formatJalali } from "@/domain/dates/format-jalali";
import { INSTALLMENT_SALE_LABELS, isInstallmentCollectable } from "@/domain/orders/installment";
import { faNumber } from "@/domain/text/fa-number";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import type { InstallmentPlanItem } from "./api";

type InstallmentRowProps = {
  installment: InstallmentPlanItem;
  formatPrice: (amount: number) => string;
  /** Undefined if nothing can be collected, or if this user has no permission to collect. */
  onCollect?: () => void;
};

export function InstallmentRow({ installment, formatPrice, onCollect }: InstallmentRowProps) {
  const { status, statusLabel, daysLate, amount, remaining, dueDate } = installment;
  const seq = faNumber(installment.seq);
  // Sets the border and the status colour. The days in the status text depend on daysLate alone,
  // so they can also appear on a row that is not coloured as overdue.
  const isOverdue = status === "OVERDUE";
  // Both bounds are strict. With an amount of 1,000, a remaining 400 is shown as "400 از 1,000",
  // while a remaining 1,000 or 0 shows just the full amount.
  const isPartlyPaid = remaining > 0 && remaining < amount;
  // Only names the button; whether it appears depends on onCollect. A handler on an installment
  // that is not collectable gets the label for the late fee.
  const collectLabel = isInstallmentCollectable(installment)
    ? INSTALLMENT_SALE_LABELS.collectInstallment
    : "دریافت جریمهٔ دیرکرد";
  return (
    <View
      className={cn(
        "gap-2 rounded-2xl border bg-surface p-3.5",
        isOverdue ? "border-warning" : "border-border",
      )}
    >
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text className="font-num-medium">{`قسط ${seq}`}</Text>
        <Text
          className={cn(
            "font-num-medium text-[12px]",
            isOverdue ? "text-warning-text" : status === "PAID" ? "text-money-in" : "text-muted-foreground",
          )}
        >
          {daysLate > 0 ? `${statusLabel} · ${faNumber(daysLate)} روز` : statusLabel}
        </Text>
      </View>
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text className="font-num text-[12px] text-muted-foreground">{`سررسید ${formatJalali(dueDate)}`}</Text>
        <Text numberOfLines={1} className="shrink font-num-bold text-[13px]">
          {isPartlyPaid ? `${formatPrice(remaining)} از ${formatPrice(amount)}` : formatPrice(amount)}
        </Text>
      </View>
      {onCollect ? (
        <AppButton
          variant="outline"
          icon={HandCoins}
          label={collectLabel}
          accessibilityLabel={`${collectLabel} ${seq}`}
          onPress={onCollect}
          className="mt-1"
        />
      ) : null}
    </View>
  );
}
