/*
 * Draws a row of equally wide buttons for a finished result, with icon, label and handler supplied
 * by the caller.
 */
import { ActivityIndicator, View } from "react-native";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import type { StudioResultAction } from "./studio-result-view";

/**
 * Disabled and loading both block presses but look different: a disabled button is dimmed, while a
 * loading one keeps full opacity and swaps its icon for a spinner. Both flags default to false,
 * and `key` must be unique within the row.
 */
export function ResultActions({ actions }: { actions: readonly StudioResultAction[] }) {
  const { colors } = useTheme();
  return (
    <View className="flex-row-reverse gap-2">
      {actions.map(({ key, label, icon, onPress, disabled = false, loading = false }) => (
        <AnimatedPressable
          key={key}
          accessibilityRole="button"
          accessibilityLabel={label}
          aria-disabled={disabled}
          aria-busy={loading}
          disabled={disabled || loading}
          onPress={onPress}
          className="min-h-16 flex-1 items-center justify-center gap-1 rounded-2xl border border-border bg-surface px-0.5 py-2"
          style={disabled ? DIMMED : undefined}
        >
          {loading ? <ActivityIndicator size="small" color={colors.foreground} /> : <Icon as={icon} />}
          <Text numberOfLines={2} className="text-center text-[11px] leading-[16px]">
            {label}
          </Text>
        </AnimatedPressable>
      ))}
    </View>
  );
}

/**
 * Applied for `disabled` only, not for `loading`.
 */
const DIMMED = { opacity: 0.5 };
