import { Pressable, View } from "react-native";
import { Text } from "@/ui/text";

/** Shows an unsent message with a button to resend it, for messages that were not put back into the composer. */
export const UnsentNote = ({ text, onRetry }: { text: string; onRetry: () => void }) => (
  <View className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface px-4 py-2">
    <View className="flex-1">
      <Text className="font-medium text-[13px] text-danger-text">پیام ارسال نشد</Text>
      <Text numberOfLines={1} className="text-[12px] text-muted-foreground">
        {text}
      </Text>
    </View>
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="ارسال دوباره پیام"
      onPress={onRetry}
      className="min-h-10 justify-center px-2 active:opacity-60"
    >
      <Text className="font-medium text-[13px] text-link">ارسال دوباره</Text>
    </Pressable>
  </View>
);
