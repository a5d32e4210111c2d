import { View } from "react-native";
import { PriceText } from "@/money/price-text";
import { Text } from "@/ui/text";

type MetricProps = {
  label: string;
  value: string;
  /** A colour of the theme. */
  tone?: string;
  strong?: boolean;
};

/** One of several amounts side by side on a card. */
export function Metric({ label, value, tone, strong = true }: MetricProps) {
  return (
    <View className="min-w-0 flex-1 gap-0.5">
      <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
        {label}
      </Text>
      <PriceText
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.75}
        className={strong ? "text-[13px]" : "font-num text-[13px]"}
        unitClassName="text-[11px]"
        style={tone ? { color: tone } : undefined}
      >
        {value}
      </PriceText>
    </View>
  );
}
