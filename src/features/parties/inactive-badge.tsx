import { View } from "react-native";
import { Text } from "@/ui/text";

/** Marks a deactivated customer or supplier, who is no longer suggested for new documents. */
export function InactiveBadge() {
  return (
    <View className="shrink-0 rounded-full border border-border bg-surface-secondary px-2 py-0.5">
      <Text
        accessibilityLabel="غیرفعال"
        maxFontSizeMultiplier={1.3}
        className="font-medium text-[11px] text-muted-foreground"
      >
        غیرفعال
      </Text>
    </View>
  );
}
