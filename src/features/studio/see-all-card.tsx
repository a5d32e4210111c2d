/*
 * Draws a button of fixed width with a left arrow and a caption; the caller sets its height and
 * decides in `onPress` where a tap leads.
 */
import ArrowLeft from "lucide-react-native/icons/arrow-left";
import { Pressable, View } from "react-native";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/**
 * The caption is the same on every card, so `accessibilityLabel` is what can tell a screen reader
 * which list opens.
 */
type SeeAllCardProps = { accessibilityLabel: string; height: number; onPress: () => void };

/** The last card of a row, which opens the full list. */
export function SeeAllCard({ accessibilityLabel, height, onPress }: SeeAllCardProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      onPress={onPress}
      className="w-[92px] items-center justify-center gap-2 active:opacity-70"
      style={{ height }}
    >
      <View className="h-11 w-11 items-center justify-center rounded-full bg-surface-tertiary">
        <Icon as={ArrowLeft} />
      </View>
      <Text className="text-center font-medium text-[12px]">مشاهده همه</Text>
    </Pressable>
  );
}
