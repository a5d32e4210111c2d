/*
 * Shows one action as a full-width button in the bottom bar, with an optional reason above it
 * while it cannot be used. The look and the ability to press are decided separately: loading
 * blocks presses but keeps the accent colour, while disabled without loading dims the button and
 * lets the hint appear. Changes of hint or label fade in because each text is the key of its
 * animated view.
 */
import { ActivityIndicator } from "react-native";
import Animated, { FadeIn, FadeOut } from "react-native-reanimated";
import { AnimatedPressable } from "@/ui/animated-pressable";
import { BottomBar } from "@/ui/bottom-bar";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon, type IconComponent } from "@/ui/icon";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";

/** The main button at the bottom of a studio screen. */
export type StudioFlowAction = {
  /**
   * Also the key of the button's content, so a new label remounts the text and icon and fades them
   * in.
   */
  label: string;
  icon?: IconComponent;
  onPress: () => void;
  /**
   * Replaces the icon with a spinner and blocks presses, even if `disabled` is false.
   */
  loading?: boolean;
  disabled?: boolean;
  /** Why the button is disabled; shown above it. */
  hint?: string | null;
};

export function StudioFlowFooter({ action }: { action: StudioFlowAction }) {
  const { colors } = useTheme();
  const { label, icon, onPress, loading = false, disabled = false, hint } = action;
  // A button that is loading should not look disabled.
  const isDimmed = disabled && !loading;
  // Shared by the label, the spinner and the icon, so they change together.
  const color = isDimmed ? colors.mutedForeground : colors.accentForeground;
  // If `disabled` and `loading` are both true, the button stays undimmed, hides the hint and still
  // ignores presses. A changed hint gets a new key, so the old sentence fades out as the new one
  // fades in.
  return (
    <BottomBar className="gap-2">
      {hint && isDimmed ? (
        <Animated.View key={hint} entering={APPEARS} exiting={GOES}>
          <Text
            aria-live="polite"
            numberOfLines={2}
            className="text-center text-[12px] leading-[18px] text-muted-foreground"
          >
            {hint}
          </Text>
        </Animated.View>
      ) : null}
      <AnimatedPressable
        accessibilityRole="button"
        accessibilityLabel={label}
        aria-disabled={isDimmed}
        aria-busy={loading}
        disabled={disabled || loading}
        onPress={onPress}
        className={cn(
          "h-[52px] items-center justify-center rounded-2xl",
          isDimmed ? "border border-border bg-surface-secondary" : "bg-accent",
        )}
      >
        <Animated.View key={label} entering={APPEARS} className="flex-row-reverse items-center gap-2">
          <Text className="font-bold text-[15px] leading-[24px]" style={{ color }}>
            {label}
          </Text>
          {loading ? (
            <ActivityIndicator size="small" color={color} />
          ) : icon ? (
            <Icon as={icon} size={ICON_SIZE.md} color={color} />
          ) : null}
        </Animated.View>
      </AnimatedPressable>
    </BottomBar>
  );
}

/**
 * Can stand below the component because it is read only during a render, after the whole module
 * has been evaluated.
 */
const APPEARS = FadeIn.duration(MOTION_TIMING.micro).easing(BRAND_EASING);
const GOES = FadeOut.duration(MOTION_TIMING.micro).easing(BRAND_EASING);
