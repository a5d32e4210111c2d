/*
 * Draws the top of a sample page: the title at the right, optional actions at the left and a note
 * below.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { Text } from "@/ui/text";

type SampleHeaderProps = { title: string; note: string; actions?: ReactNode };

export function SampleHeader({ title, note, actions }: SampleHeaderProps) {
  // Adds 16 to the safe-area inset, so an inset of 47 gives 63 and an inset of 0 still leaves 16.
  const paddingTop = useSafeAreaInsets().top + 16;
  return (
    <View className="px-4 pb-4" style={{ paddingTop }}>
      <View className="flex-row-reverse items-center justify-between gap-3">
        <Text accessibilityRole="header" className="font-bold text-[24px]">
          {title}
        </Text>
        {actions ? <View className="flex-row-reverse gap-2">{actions}</View> : null}
      </View>
      <Text className="text-[13px] text-muted-foreground">{note}</Text>
    </View>
  );
}
