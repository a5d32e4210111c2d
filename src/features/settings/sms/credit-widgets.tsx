import { ActivityIndicator, View } from "react-native";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type ActionButtonProps = { label: string; onPress: () => void; disabled?: boolean; primary?: boolean };

export function ActionButton({ label, onPress, disabled = false, primary = false }: ActionButtonProps) {
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      onPress={onPress}
      className={cn(
        "items-center justify-center rounded-xl px-4",
        primary ? "min-h-[52px] bg-action" : "min-h-10 bg-accent-soft",
      )}
      style={disabled && { opacity: 0.5 }}
    >
      <Text
        numberOfLines={1}
        className={cn(
          "text-center",
          primary
            ? "font-num-bold text-[16px] text-action-foreground"
            : "font-medium text-accent-soft-foreground",
        )}
      >
        {label}
      </Text>
    </AnimatedPressable>
  );
}

export function RetryState({ message, onRetry }: { message: string; onRetry: () => void }) {
  return (
    <View className="gap-2.5">
      <Text accessibilityRole="alert" className="text-warning-text">
        {message}
      </Text>
      <ActionButton label="تلاش دوباره" onPress={onRetry} />
    </View>
  );
}

export function Waiting() {
  const { accent } = useTheme().colors;
  return <ActivityIndicator accessibilityLabel="در حال بارگذاری" color={accent} className="py-6" />;
}

/** In place of an empty list. */
export function Nothing({ text }: { text: string }) {
  return <Text className="py-6 text-center text-muted-foreground">{text}</Text>;
}
