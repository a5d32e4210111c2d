/*
 * Shows a customer's account as pressable rows: one for deposit credit and one for each
 * installment contract. Both cards fetch their own data by `customerId`, turn it into finished
 * texts and hand these to `AccountRow`, which knows nothing about money or permissions. The credit
 * card renders in every state and explains loading and failure in its note. The installments card
 * disappears when it has nothing to list.
 */
import { useRouter } from "expo-router";
import CalendarDays from "lucide-react-native/icons/calendar-days";
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import HandCoins from "lucide-react-native/icons/hand-coins";
import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { View } from "react-native";
import { usePermissions } from "@/core/access/permission-checks";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { formatJalali } from "@/domain/dates/format-jalali";
import { DEPOSIT_LABELS } from "@/domain/orders/deposit-labels";
import { INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import { faNumber } from "@/domain/text/fa-number";
import { useCustomerCredit } from "@/features/orders/deposits/api";
import {
  type InstallmentPlanSummary,
  useCustomerInstallmentPlans,
  useInstallmentsAvailable,
} from "@/features/orders/installments/api";
import { usePriceFormatter } from "@/money/price-formatter";
import { PriceText } from "@/money/price-text";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type AccountRowProps = {
  icon: IconComponent;
  /**
   * Colours the icon tile and the note. The amount is unaffected and is styled through
   * `amountClass`.
   */
  isWarning?: boolean;
  title: string;
  note: string;
  amount: string;
  amountClass?: string;
  accessibilityLabel: string;
  onPress: () => void;
};

/**
 * Screen readers announce `accessibilityLabel` in place of the texts inside the row, so a caller
 * has to include in it whatever should be heard.
 */
function AccountRow(props: AccountRowProps) {
  const { icon, isWarning = false, title, note, amount, amountClass, accessibilityLabel, onPress } = props;
  // `colors.warning` has to be a six-digit hex colour, because the tile appends `1F` to it as the
  // alpha byte: 31 of 255, about 12 percent opaque.
  const { colors } = useTheme();
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      onPress={withImpact(onPress)}
      className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3"
    >
      <View
        className="size-11 items-center justify-center rounded-xl"
        style={{ backgroundColor: isWarning ? `${colors.warning}1F` : colors.accentSoft }}
      >
        <Icon as={icon} color={isWarning ? "warningText" : "accentSoftForeground"} />
      </View>
      <View className="min-w-0 flex-1 flex-row-reverse flex-wrap items-center justify-between gap-x-3">
        <View className="max-w-full">
          <Text className="font-num-medium">{title}</Text>
          <Text className={cn("text-[12px]", isWarning ? "text-warning-text" : "text-muted-foreground")}>
            {note}
          </Text>
        </View>
        <PriceText className={amountClass}>{amount}</PriceText>
      </View>
      <Icon as={ChevronLeft} color="mutedForeground" />
    </AnimatedPressable>
  );
}

export function CustomerCreditCard({ customerId }: { customerId: number }) {
  const router = useRouter();
  const { formatPrice } = usePriceFormatter();
  const credit = useCustomerCredit(customerId);
  const receipts = credit.data?.deposits.length ?? 0;
  // Also 0 while loading and after a failed first load. The amount then looks like an empty
  // account, and only the note tells the cases apart.
  const balance = credit.data?.balance ?? 0;
  // The order matters: without data the receipt count is 0, so loading and failure must be ruled
  // out before the text for "no receipts". `isLoadingError` covers a failed first load only. If a
  // later refetch fails, the data is still there and the note keeps showing its count.
  const note = credit.isLoading
    ? "در حال دریافت…"
    : credit.isLoadingError
      ? "دریافت اعتبار ناموفق بود"
      : receipts > 0
        ? `از ${faNumber(receipts)} رسید بیعانه`
        : "رسید بیعانهٔ مانده‌داری ندارد";
  return (
    <AccountRow
      icon={HandCoins}
      title={DEPOSIT_LABELS.customerCredit}
      note={note}
      amount={formatPrice(balance)}
      amountClass={balance > 0 ? "text-money-in" : "text-muted-foreground"}
      accessibilityLabel={`${DEPOSIT_LABELS.customerCredit} ${formatPrice(balance)}`}
      onPress={() => router.push(`/orders/deposits?tab=receipts&customerId=${customerId}`)}
    />
  );
}

/** Lists the customer's active installment contracts. Renders nothing if there are none. */
export function CustomerInstallmentsCard({ customerId }: { customerId: number }) {
  const router = useRouter();
  const { formatPrice } = usePriceFormatter();
  const { unknown, can } = usePermissions();
  const { available } = useInstallmentsAvailable();
  // While the permissions are still unknown, the user counts as allowed. Once they are known, both
  // rights are required.
  const maySee = unknown || (can("parties.view") && can("installments.view"));
  // Hooks must run on every render, so the condition is passed in as an argument instead of
  // returning before this call. The empty default makes loading and failure render nothing, just
  // like a customer without contracts.
  const { data: plans = [] } = useCustomerInstallmentPlans(customerId, available && maySee);
  if (!available || plans.length === 0) return null;

  // Overdue installments come first: a plan with 2 overdue and a next due date shows the overdue
  // count, not the date. The plan's own status label appears only if nothing is overdue and no
  // installment is due next.
  const noteOf = ({ overdueCount, nextDue, statusLabel }: InstallmentPlanSummary) => {
    if (overdueCount > 0) return `${faNumber(overdueCount)} قسط معوق`;
    if (!nextDue) return statusLabel;
    // This is what remains of the next installment. The row's amount is what remains of the whole
    // contract.
    return `قسط بعدی ${formatJalali(nextDue.dueDate)} · ${formatPrice(nextDue.remaining)}`;
  };
  return (
    <View className="gap-2">
      <Text className="text-[13px] text-muted-foreground">قراردادهای اقساطی</Text>
      {plans.map((plan) => {
        const number = toPersianNumber(plan.number);
        return (
          <AccountRow
            key={plan.id}
            icon={plan.overdueCount > 0 ? TriangleAlert : CalendarDays}
            isWarning={plan.overdueCount > 0}
            title={`قرارداد ${number} · ${toPersianNumber(plan.source.label)}`}
            note={noteOf(plan)}
            amount={formatPrice(plan.remaining)}
            accessibilityLabel={`قرارداد اقساطی ${number} — ${INSTALLMENT_SALE_LABELS.collectInstallment}`}
            onPress={() => router.push(`/installments/${plan.id}`)}
          />
        );
      })}
    </View>
  );
}
