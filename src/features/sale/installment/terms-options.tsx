import Circle from "lucide-react-native/icons/circle";
import CircleCheck from "lucide-react-native/icons/circle-check";
import { Pressable, View } from "react-native";
import { type EligibilityRow, INSTALLMENT_SALE_LABELS } from "@/domain/orders/installment";
import { faNumber } from "@/domain/text/fa-number";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { TitledCardRow } from "../kit/titled-card";
import { useSellFlowStore } from "../store";
import type { InstallmentSaleState } from "./use-installment-sale";

type TermsOptionsProps = {
  state: InstallmentSaleState;
  formatPrice: (amount: number) => string;
  disabled: boolean;
};

/** Lists the shop's installment terms, including those that do not fit this sale, with the reason. */
export function TermsOptions({ state, formatPrice, disabled }: TermsOptionsProps) {
  const updateInstallment = useSellFlowStore((sale) => sale.updateInstallment);
  // Unlike `rows`, `selectedRow` takes the payments so far into account. So the chosen terms may fit although their
  // entry in `rows` says that they do not.
  const chosen = state.selectedRow;
  const chosenFits = chosen?.evaluation.eligible;
  return (
    <TitledCardRow>
      <Text className="mb-1 text-[13px] text-muted-foreground">{INSTALLMENT_SALE_LABELS.terms}</Text>
      <View accessibilityRole="radiogroup" accessibilityLabel={INSTALLMENT_SALE_LABELS.terms}>
        {state.rows.map((row) => (
          <Option
            key={row.terms.id}
            name={row.terms.name}
            note={noteOf(chosenFits && row.terms.id === chosen.terms.id ? chosen : row, formatPrice)}
            isEligible={canFit(row)}
            isSelected={row.terms.id === state.selection?.termsId}
            disabled={disabled}
            onPress={withSelection(() => updateInstallment({ termsId: row.terms.id, count: null }))}
          />
        ))}
      </View>
    </TitledCardRow>
  );
}

/**
 * Whether the terms can be selected. This includes terms whose only problem is their limit on the customer's debt: the
 * service evaluated the list with the minimum down payment, and a larger one may bring the debt below the limit.
 */
const canFit = ({ evaluation: { eligible, codes } }: EligibilityRow) =>
  eligible || codes.join() === "OUTSTANDING_CAP";

function noteOf({ terms, evaluation }: EligibilityRow, formatPrice: (amount: number) => string): string {
  if (!evaluation.eligible) return evaluation.reasons[0] ?? "برای این سفارش مجاز نیست";
  const counts = terms.installmentCounts.map((count) => faNumber(count)).join("، ");
  return `حداقل پیش‌پرداخت ${formatPrice(evaluation.minDownPayment)} · ${counts} قسط`;
}

type OptionProps = {
  name: string;
  note: string;
  isEligible: boolean;
  isSelected: boolean;
  disabled: boolean;
  onPress: () => void;
};

function Option({ name, note, isEligible, isSelected, disabled, onPress }: OptionProps) {
  const isOff = disabled || !isEligible;
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={name}
      aria-checked={isSelected}
      disabled={isOff}
      onPress={onPress}
      className="min-h-12 flex-row-reverse items-center gap-3 py-2 active:opacity-70"
    >
      <Icon as={isSelected ? CircleCheck : Circle} color={isSelected ? "accent" : "mutedForeground"} />
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className={cn("font-medium", !isEligible && "text-muted-foreground")}>
          {name}
        </Text>
        <Text className="font-num text-[12px] text-muted-foreground">{note}</Text>
      </View>
    </Pressable>
  );
}
