import type { ReactNode } from "react";
import { View } from "react-native";
import { PriceText } from "@/money/price-text";
import { Text } from "@/ui/text";

type MetricProps = {
  label: string;
  value: string;
  /** The colour of the value, from the theme. */
  tone?: string;
  strong?: boolean;
  /** The value is a date, not an amount. */
  isDay?: boolean;
};

/** Amounts and dates side by side on a card. They wrap to the next line if there is no room. */
export const Metrics = ({ children }: { children: ReactNode }) => (
  <View className="flex-row-reverse flex-wrap gap-2.5">{children}</View>
);

export function Metric({ label, value, tone, strong = true, isDay = false }: MetricProps) {
  return (
    <View className="grow gap-0.5" style={COLUMN}>
      <Text className="text-[12px] text-muted-foreground">{label}</Text>
      <PriceText
        className={strong ? "text-[13px]" : "font-num text-[13px]"}
        unitClassName={isDay ? "font-num-bold text-[13px]" : "text-[11px]"}
        style={tone ? { color: tone } : undefined}
      >
        {value}
      </PriceText>
    </View>
  );
}

const COLUMN = { minWidth: "30%" } as const;
