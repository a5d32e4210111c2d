import Check from "lucide-react-native/icons/check";
import { View } from "react-native";
import type { InventoryDocumentItem } from "@/domain/inventory/document-item";
import { parseNumericInput } from "@/domain/inventory/line-quantity";
import { faNumber } from "@/domain/text/fa-number";
import { usePriceFormatter } from "@/money/price-formatter";
import { AppButton } from "@/ui/app-button";
import { BottomBar } from "@/ui/bottom-bar";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { totalsOf } from "../lines/line-changes";
import { NONE, signedNumber } from "../numbers";

type PickerSummaryProps = {
  items: InventoryDocumentItem[];
  isAdjustment: boolean;
  requiresUnitPrice: boolean;
  /** Whether a code is being looked up, whose product will be selected. */
  isBusy: boolean;
  onConfirm: () => void;
};

/** Shows the totals of the selected products. The document already has them, so the button only closes the picker. */
export function PickerSummary(props: PickerSummaryProps) {
  const { items, isAdjustment, requiresUnitPrice, isBusy, onConfirm } = props;
  const { quantity, money } = totalsOf(items, requiresUnitPrice && !isAdjustment);
  const variance = isAdjustment ? countVariance(items) : null;
  return (
    <BottomBar className="flex-row-reverse items-center gap-4">
      <View className="min-w-0 flex-1">
        {money !== null ? <Total amount={money} /> : variance !== null ? <Variance value={variance} /> : null}
        <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
          {`${faNumber(items.length)} کالا · ${isAdjustment ? "جمع شمارش" : "تعداد کل"} ${faNumber(quantity)}`}
        </Text>
      </View>
      <AppButton
        size="lg"
        icon={Check}
        label="تأیید"
        accessibilityLabel="تأیید کالاهای انتخاب‌شده و بازگشت به سند"
        disabled={items.length === 0}
        loading={isBusy}
        onPress={withImpact(onConfirm)}
        className="px-8"
      />
    </BottomBar>
  );
}

function Total({ amount }: { amount: number }) {
  const { formatPrice, businessCurrencySymbol } = usePriceFormatter();
  return (
    <Text className="font-num-bold text-[16px]">
      {formatPrice(amount, null, { withSymbol: false, fallback: NONE })}
      <Text className="text-[12px]">{` ${businessCurrencySymbol}`}</Text>
    </Text>
  );
}

function Variance({ value }: { value: number }) {
  return (
    <Text
      numberOfLines={1}
      className={cn("font-num-bold text-[15px]", value > 0 && "text-accent", value < 0 && "text-danger-text")}
    >
      {`مغایرت ${signedNumber(value)}`}
    </Text>
  );
}

/** The counted stock minus the system's, summed over the lines where both are known; null if there are none. */
function countVariance(items: readonly InventoryDocumentItem[]): number | null {
  const differences = items.flatMap(({ value, branchInventoryQuantity }) => {
    const counted = parseNumericInput(value);
    return counted === null || typeof branchInventoryQuantity !== "number"
      ? []
      : [counted - branchInventoryQuantity];
  });
  if (differences.length === 0) return null;
  return Math.round(differences.reduce((sum, one) => sum + one, 0) * 1000) / 1000;
}
