/*
 * Shows the amounts of an installment plan as labelled rows, followed by a warning about overdue
 * installments and a link to the sale order it came from. The figures are taken from the plan as
 * they are; nothing is added up here. The link hands the source's id to onOpenOrder, so the parent
 * decides where it leads.
 */
import ChevronLeft from "lucide-react-native/icons/chevron-left";
import { Pressable, View } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import { faNumber } from "@/domain/text/fa-number";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { WarningNote } from "../details/warning-note";
import { SummaryRow } from "../money-sheet/summary-row";
import type { InstallmentPlan } from "./api";

type PlanSummaryProps = {
  plan: InstallmentPlan;
  formatPrice: (amount: number) => string;
  /**
   * The id type is taken from the plan's source, so the two cannot drift apart.
   */
  onOpenOrder: (orderId: InstallmentPlan["source"]["id"]) => void;
};

export function PlanSummary({ plan, formatPrice, onOpenOrder }: PlanSummaryProps) {
  const { colors } = useTheme();
  // The link appears only when source.type is "SaleOrder"; for other sources onOpenOrder is not
  // called.
  const { source, overdueCount } = plan;
  // The array order is the order on screen. The label is also the React key, so two rows must not
  // share one. Profit gets a row only above zero, and rows without a tone pass undefined.
  const amounts = [
    { label: "مبلغ فروش", amount: plan.saleAmount },
    { label: INSTALLMENT_SALE_LABELS.downPayment, amount: plan.downPayment, tone: colors.moneyIn },
    { label: "مبلغ اقساطی", amount: plan.financedAmount },
    ...(plan.profitAmount > 0 ? [{ label: "سود اقساط", amount: plan.profitAmount }] : []),
    { label: "جمع اقساط", amount: plan.totalAmount },
    { label: "دریافت‌شده", amount: plan.collected, tone: colors.moneyIn },
    { label: "مانده", amount: plan.remaining },
  ];
  return (
    <View className="gap-2.5 rounded-2xl border border-border bg-surface p-4">
      {amounts.map(({ label, amount, tone }) => (
        <SummaryRow key={label} label={label} value={formatPrice(amount)} tone={tone} />
      ))}
      {overdueCount > 0 ? <WarningNote text={`${faNumber(overdueCount)} قسط معوق است.`} /> : null}
      {source.type === "SaleOrder" ? (
        <Pressable
          accessibilityRole="link"
          accessibilityLabel={toPersianNumber(source.label)}
          onPress={() => onOpenOrder(source.id)}
          className="min-h-11 flex-row-reverse items-center justify-between border-separator border-t pt-2.5 active:opacity-70"
        >
          <Text className="font-num-medium text-link">{toPersianNumber(source.label)}</Text>
          <Icon as={ChevronLeft} size={ICON_SIZE.sm} color="link" />
        </Pressable>
      ) : null}
    </View>
  );
}
