import { View } from "react-native";
import { parseMoney, partyBalanceLabel, partyBalanceTone } from "@/domain/accounting/money-values";
import type { MoneyValue } from "@/domain/accounting/records";
import { Amount } from "@/money/amount";
import { Text } from "@/ui/text";

/** How the shop and the party stand. */
export function PartyBalanceHint({ net }: { net: MoneyValue | null }) {
  if (net === null) return null;
  if (parseMoney(net) === 0) {
    return <Text className="text-[12px] text-muted-foreground">حساب تسویه است.</Text>;
  }
  return (
    <View className="flex-row-reverse items-center gap-1">
      <Text className="text-[12px] text-muted-foreground">مانده:</Text>
      <Amount
        value={net}
        tone={partyBalanceTone(net)}
        label={partyBalanceLabel(net)}
        size="sm"
        weight="medium"
      />
    </View>
  );
}
