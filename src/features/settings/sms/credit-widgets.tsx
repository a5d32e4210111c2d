/*
 * Small building blocks shared by the credit screens: a button in two weights, and the states a
 * list shows while it loads, after it fails and when it is empty. They hold no state, so the
 * caller decides which one to show.
 */
import { ActivityIndicator, View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type ActionButtonProps = { label: string; onPress: () => void; disabled?: boolean; primary?: boolean };

export const ActionButton = ({ primary = false, ...button }: ActionButtonProps) => (
  <AppButton {...button} size={primary ? "lg" : "md"} variant={primary ? "action" : "outline"} />
);

/**
 * The caller passes the refetch as `onRetry`. The alert role lets screen readers announce the
 * failure.
 */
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

/** Displayed in place of an empty list. */
export function Nothing({ text }: { text: string }) {
  return <Text className="py-6 text-center text-muted-foreground">{text}</Text>;
}
