import { View } from "react-native";
import { Text } from "@/ui/text";

type SummaryRowProps = {
  label: string;
  value: string;
  /** The colour of the value, taken from the theme. */
  tone?: string;
};

/** The label shrinks first: it can wrap onto a second line, but a truncated amount would read as another amount. */
const YIELDS_FIRST = { flexShrink: 10_000 };

export function SummaryRow({ label, value, tone }: SummaryRowProps) {
  return (
    <View className="flex-row-reverse items-center justify-between gap-3">
      <Text className="min-w-16 text-[13px] text-muted-foreground" style={YIELDS_FIRST}>
        {label}
      </Text>
      <Text
        numberOfLines={1}
        className="shrink font-num-bold text-left"
        style={tone ? { color: tone } : undefined}
      >
        {value}
      </Text>
    </View>
  );
}
