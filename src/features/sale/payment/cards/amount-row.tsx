import { View } from "react-native";
import { PriceText } from "@/money/price-text";
import { Text } from "@/ui/text";

type AmountRowProps = {
  label: string;
  /** A formatted price. */
  value: string;
  /** A text colour class. */
  tone?: string;
};

export function AmountRow({ label, value, tone }: AmountRowProps) {
  return (
    <View className="flex-row-reverse items-center justify-between gap-3">
      <Text className="shrink text-[13px] text-muted-foreground">{label}</Text>
      <PriceText className={tone} unitClassName={tone}>
        {value}
      </PriceText>
    </View>
  );
}
