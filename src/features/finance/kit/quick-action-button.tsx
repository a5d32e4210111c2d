import { type StyleProp, View, type ViewStyle } from "react-native";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { cn } from "@/ui/cn";
import { withImpact } from "@/ui/haptic";
import { Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useIsNarrow } from "@/ui/use-is-narrow";

type QuickActionButtonProps = {
  icon: IconComponent;
  label: string;
  onPress: () => void;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  disabled?: boolean;
  /** Puts the icon beside the label instead of above it, and hides the icon on a narrow screen. */
  compact?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** A tile for a quick action, such as opening a record form. Tiles side by side share the width. */
export function QuickActionButton({
  icon,
  label,
  onPress,
  accessibilityLabel = label,
  accessibilityHint,
  disabled = false,
  compact = false,
  style,
}: QuickActionButtonProps) {
  const isNarrow = useIsNarrow();
  return (
    <AnimatedPressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      accessibilityHint={accessibilityHint}
      disabled={disabled}
      onPress={withImpact(onPress)}
      style={[{ flexGrow: 1, flexShrink: 1, flexBasis: 0 }, disabled && { opacity: 0.5 }, style]}
    >
      <View
        className={cn(
          "items-center justify-center gap-2 rounded-2xl border border-border bg-surface px-2 py-2.5",
          compact ? "min-h-14 flex-row-reverse" : "min-h-[84px]",
        )}
      >
        {compact && isNarrow ? null : (
          <View
            className={cn(
              "items-center justify-center bg-accent-soft",
              compact ? "size-8 rounded-lg" : "size-10 rounded-xl",
            )}
          >
            <Icon as={icon} color="accentSoftForeground" />
          </View>
        )}
        <Text numberOfLines={1} maxFontSizeMultiplier={1.3} className="shrink font-medium text-center">
          {label}
        </Text>
      </View>
    </AnimatedPressable>
  );
}
