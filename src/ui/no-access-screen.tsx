import { BlurView } from "expo-blur";
import Lock from "lucide-react-native/icons/lock";
import { StyleSheet, View } from "react-native";
import { getPermission } from "@/domain/access/permissions";
import { AnimatedPressable } from "./animated-pressable";
import { AppButton } from "./app-button";
import { ICON_SIZE, Icon } from "./icon";
import { Text } from "./text";
import { useTheme } from "./theme/use-theme";
import { useSafeBack } from "./use-safe-back";

type NoAccessScreenProps = {
  /** Key of the missing permission; the default message contains its title. */
  permission?: string;
  title?: string;
  message?: string;
  actionLabel?: string;
  onAction?: () => void;
  secondaryLabel?: string;
  onSecondary?: () => void;
};

export function NoAccessScreen({
  permission,
  title = "شما به این بخش دسترسی ندارید",
  message = defaultMessage(permission),
  actionLabel = "بازگشت",
  onAction,
  secondaryLabel,
  onSecondary,
}: NoAccessScreenProps) {
  const { isDark } = useTheme();
  const goBack = useSafeBack("/(tabs)/dashboard");
  return (
    <View className="flex-1 bg-background">
      <ClosedOutline />
      <BlurView intensity={40} tint={isDark ? "dark" : "light"} style={StyleSheet.absoluteFill} />
      <View className="flex-1 items-center justify-center p-6">
        <View className="w-full max-w-[360px] items-center gap-3 rounded-2xl border border-border bg-surface p-6">
          <View className="size-14 items-center justify-center rounded-full bg-surface-secondary">
            <Icon as={Lock} size={ICON_SIZE.lg} color="mutedForeground" />
          </View>
          <Text className="font-bold text-[17px] text-center">{title}</Text>
          <Text className="text-[13px] text-center text-muted-foreground">{message}</Text>
          <AppButton size="lg" className="mt-2 w-full" label={actionLabel} onPress={onAction ?? goBack} />
          {secondaryLabel && onSecondary ? (
            <AnimatedPressable
              accessibilityRole="button"
              accessibilityLabel={secondaryLabel}
              onPress={onSecondary}
              className="min-h-11 justify-center px-4"
            >
              <Text className="font-medium text-center text-link">{secondaryLabel}</Text>
            </AnimatedPressable>
          ) : null}
        </View>
      </View>
    </View>
  );
}

function defaultMessage(permission?: string): string {
  const right = permission ? getPermission(permission)?.title : undefined;
  return right
    ? `اگر به این بخش نیاز دارید، از مدیر فروشگاه بخواهید دسترسی «${right}» را برایتان فعال کند.`
    : "اگر به این بخش نیاز دارید، از مدیر فروشگاه بخواهید آن را برایتان فعال کند.";
}

const ROWS = Array.from({ length: 10 }, (_, row) => `row-${row}`);

/** Empty cards behind the blur, which suggest the screen that the user may not open. */
function ClosedOutline() {
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      style={StyleSheet.absoluteFill}
      className="gap-3 overflow-hidden p-4"
    >
      {ROWS.map((row) => (
        <View key={row} className="items-end gap-3 rounded-2xl border border-border bg-surface p-4">
          <View className="h-3 w-2/3 rounded-full bg-surface-tertiary" />
          <View className="h-3 w-1/3 rounded-full bg-surface-tertiary" />
        </View>
      ))}
    </View>
  );
}
