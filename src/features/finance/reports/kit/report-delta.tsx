/*
 * Shows a finished MoneyDelta as a coloured line with arrow and description, and the previous
 * amount below it. The calculation and wording come from the delta module; what is decided here is
 * the colour.
 */
import { View } from "react-native";
import { Amount } from "@/money/amount";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { deltaArrow, describeDelta, type MoneyDelta } from "./delta";

type ReportDeltaProps = {
  delta: MoneyDelta;
  /** False where less is better, as with costs. */
  upIsGood?: boolean;
  previousLabel?: string;
};

/** The change in a figure since the previous period, and its value in that period. */
export function ReportDelta({ delta, upIsGood = true, previousLabel = "دوره قبل" }: ReportDeltaProps) {
  const { colors } = useTheme();
  const { direction, previous } = delta;
  // Without a known change there is nothing to judge, so the text stays muted.
  const isFlat = direction === "flat" || direction === "unknown";
  // With `upIsGood` false, a fall gives false === false, so lower costs get the money-in colour.
  // The result is ignored for flat and unknown changes.
  const isGood = (direction === "up") === upIsGood;
  return (
    <View className="gap-0.5">
      <Text
        className={cn("font-medium text-[13px]", isFlat && "text-muted-foreground")}
        style={!isFlat && { color: isGood ? colors.moneyIn : colors.moneyOut }}
      >
        {`${deltaArrow(direction)} ${describeDelta(delta)}`}
      </Text>
      <View className="flex-row-reverse items-center gap-1.5">
        <Text className="text-[12px] text-muted-foreground">{`${previousLabel}:`}</Text>
        <Amount value={previous} size="sm" tone={previous < 0 ? "out" : "plain"} compact />
      </View>
    </View>
  );
}
