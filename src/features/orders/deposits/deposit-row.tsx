import { Pressable, View } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { formatJalali } from "@/domain/dates/format-jalali";
import { customerDisplayName } from "@/domain/orders/deposit";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { Metric, Metrics } from "../metric";
import type { CustomerDeposit } from "./api";

/** For example "رسید بیعانه ۱۰۰۳". */
export function receiptLabel(deposit: CustomerDeposit | undefined): string {
  const number = deposit?.depositNumber;
  return number
    ? `${DEPOSIT_LABELS.depositReceipt} ${toPersianNumber(number)}`
    : DEPOSIT_LABELS.depositReceipt;
}

type DepositRowProps = {
  deposit: CustomerDeposit;
  formatPrice: (amount: number) => string;
  onPress: () => void;
};

export function DepositRow({ deposit, formatPrice, onPress }: DepositRowProps) {
  const { colors } = useTheme();
  const { amount, remaining, createdAt, status } = deposit;
  const customer = customerDisplayName(deposit.customer);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={receiptLabel(deposit)}
      accessibilityValue={spokenValue(
        "",
        customer,
        formatPrice(amount),
        `مانده ${formatPrice(remaining)}`,
        status === "CANCELLED" && "باطل‌شده",
      )}
      onPress={onPress}
      className="gap-3 rounded-2xl border border-border bg-surface p-3.5 active:opacity-75"
    >
      <View>
        <Text numberOfLines={1} className="font-medium">
          {customer}
        </Text>
        <Text className="font-num text-[12px] text-muted-foreground">{receiptLabel(deposit)}</Text>
      </View>
      <Metrics>
        <Metric label="مبلغ" value={formatPrice(amount)} />
        <Metric
          label="مانده"
          value={formatPrice(remaining)}
          tone={remaining > 0 ? colors.moneyIn : colors.mutedForeground}
        />
        <Metric label="تاریخ" value={formatJalali(createdAt)} isDay />
      </Metrics>
      {status === "CANCELLED" ? <Text className="text-[12px] text-muted-foreground">باطل‌شده</Text> : null}
    </Pressable>
  );
}
