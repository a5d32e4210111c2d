import TriangleAlert from "lucide-react-native/icons/triangle-alert";
import { ActivityIndicator, View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { withImpact } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { SettingsCard } from "./card";

/**
 * With `showsLabel` off, the text disappears from view but still names the spinner for screen
 * readers.
 */
export function SheetLoading({ label, showsLabel = true }: { label: string; showsLabel?: boolean }) {
  const { accent } = useTheme().colors;
  return (
    <View className="items-center gap-3 py-14">
      <ActivityIndicator accessibilityLabel={label} color={accent} />
      {showsLabel ? <Text className="text-[13px] text-muted-foreground">{label}</Text> : null}
    </View>
  );
}

type LoadFailureProps = {
  message: string;
  onRetry: () => void;
  retryAccessibilityLabel?: string;
  isRetrying?: boolean;
};

/**
 * `isRetrying` puts the button in its loading state for callers that keep this card up during a
 * retry. RatesSheet leaves it out, because it swaps the card for SheetLoading while fetching.
 */
export function LoadFailure({
  message,
  onRetry,
  retryAccessibilityLabel,
  isRetrying = false,
}: LoadFailureProps) {
  return (
    <SettingsCard accessibilityRole="alert" className="items-center gap-3 px-6 py-8">
      <Icon as={TriangleAlert} size={ICON_SIZE.xl} color="dangerText" />
      <Text className="text-center">{message}</Text>
      <AppButton
        variant="outline"
        className="mt-1 px-6"
        label="تلاش دوباره"
        accessibilityLabel={retryAccessibilityLabel}
        loading={isRetrying}
        onPress={withImpact(onRetry)}
      />
    </SettingsCard>
  );
}
