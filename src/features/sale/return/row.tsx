/*
 * Shows a label on the right and its value on the left, cutting the value to one line.
 */
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";

export function Row({
  label,
  value,
  emphasize = false,
}: {
  label: string;
  value: string;
  /**
   * Makes the label medium and the value bold in the accent color.
   */
  emphasize?: boolean;
}) {
  return (
    <View className="flex-row-reverse flex-wrap items-center justify-between gap-x-4">
      <Text className={cn("text-[13px]", emphasize ? "font-medium" : "text-muted-foreground")}>{label}</Text>
      <Text
        numberOfLines={1}
        className={cn("shrink text-left", emphasize ? "font-num-bold text-accent" : "font-num")}
      >
        {value}
      </Text>
    </View>
  );
}
