import { View } from "react-native";
import { parseMoney } from "@/domain/accounting/money-values";
import type { MoneyValue } from "@/domain/accounting/records";
import { Text } from "@/ui/text";
import { FinanceAmount } from "../kit/finance-amount";

/** An amount that explains a field. */
export function HintAmount({ label, value }: { label: string; value: MoneyValue | null }) {
  return (
    <View className="flex-row-reverse items-center gap-1">
      <Text className="text-[12px] text-muted-foreground">{label}</Text>
      <FinanceAmount value={value} tone={parseMoney(value) < 0 ? "out" : "plain"} size="sm" />
    </View>
  );
}
