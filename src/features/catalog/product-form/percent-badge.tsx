/*
 * Shows a percentage in a small pill in the danger colour, and exports its text separately for
 * places that need only the label.
 */
import { View } from "react-native";
import { faNumber } from "@/domain/text/fa-number";
import { Text } from "@/ui/text";

export const percentLabel = (percent: number) => `${faNumber(percent, 2)}٪`;

export function PercentBadge({ percent }: { percent: number }) {
  return (
    <View className="rounded-full bg-danger/10 px-2 py-0.5">
      <Text className="font-num-medium text-[12px] leading-[18px] text-danger-text">
        {percentLabel(percent)}
      </Text>
    </View>
  );
}
