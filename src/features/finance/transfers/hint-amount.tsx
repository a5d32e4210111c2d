/*
 * Draws a small label and amount in one row, with the "out" tone for a negative amount, so that a
 * hint can show money in the app's usual form.
 */
import { View } from "react-native";
import { parseMoney } from "@/domain/accounting/money-values";
import type { MoneyValue } from "@/domain/accounting/records";
import { Amount } from "@/money/amount";
import { Text } from "@/ui/text";

/** An amount with a label, for the hint below a field. */
export function HintAmount({ label, value }: { label: string; value: MoneyValue | null }) {
  return (
    <View className="flex-row-reverse items-center gap-1">
      <Text className="text-[12px] text-muted-foreground">{label}</Text>
      <Amount value={value} tone={parseMoney(value) < 0 ? "out" : "plain"} size="sm" />
    </View>
  );
}
