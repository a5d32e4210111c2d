/*
 * Shows a label and its value in a right-to-left row, where the value can be selected for copying
 * and shrinks, so that long text wraps beside the label.
 */
import { View } from "react-native";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";

type InfoRowProps = { label: string; value: string; emphasize?: boolean };

export function InfoRow({ label, value, emphasize = false }: InfoRowProps) {
  return (
    <View className="flex-row-reverse items-start justify-between gap-4">
      <Text className="text-[12px] leading-[22px] text-muted-foreground">{label}</Text>
      <Text selectable className={cn("shrink text-[14px] leading-[22px]", emphasize && "font-medium")}>
        {value}
      </Text>
    </View>
  );
}
