/*
 * Sets a label and an already formatted amount side by side.
 */
import type { ComponentProps } from "react";
import { View } from "react-native";
import { Money } from "@/money/money";
import { Text } from "@/ui/text";

/**
 * The tone's type is read from Money, so the two stay in step; without a tone the row is neutral.
 */
type SummaryRowProps = { label: string; value: string; tone?: ComponentProps<typeof Money>["tone"] };

export function SummaryRow({ label, value, tone = "neutral" }: SummaryRowProps) {
  return (
    <View className="flex-row-reverse items-center justify-between gap-4">
      <Text className="text-[13px] text-muted-foreground">{label}</Text>
      <Money tone={tone} className="font-num-medium text-left">
        {value}
      </Money>
    </View>
  );
}
