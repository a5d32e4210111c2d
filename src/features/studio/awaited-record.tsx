import RefreshCw from "lucide-react-native/icons/refresh-cw";
import { ActivityIndicator, Pressable, View } from "react-native";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";

type RetryLineProps = { text: string; onRetry: () => void };

/** Shown instead of content that failed to load. A tap retries. */
export function RetryLine({ text, onRetry }: RetryLineProps) {
  return (
    <View className="flex-1 items-center justify-center px-8">
      <Pressable
        accessibilityRole="button"
        onPress={onRetry}
        className="min-h-10 flex-row-reverse items-center gap-2 active:opacity-60"
      >
        <Icon as={RefreshCw} color="accent" />
        <Text className="shrink font-medium text-accent">{text}</Text>
      </Pressable>
    </View>
  );
}

type AwaitedRecordProps = { isError: boolean; loadingLabel: string; errorText: string; onRetry: () => void };

/** Shown instead of a record that is still loading or failed to load. */
export function AwaitedRecord({ isError, loadingLabel, errorText, onRetry }: AwaitedRecordProps) {
  const { colors } = useTheme();
  if (isError) return <RetryLine text={errorText} onRetry={onRetry} />;
  return (
    <View className="flex-1 items-center justify-center">
      <ActivityIndicator accessibilityLabel={loadingLabel} color={colors.accent} />
    </View>
  );
}
