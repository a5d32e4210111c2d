import type { ComponentProps, Ref } from "react";
import {
  type GestureResponderEvent,
  Pressable,
  type StyleProp,
  StyleSheet,
  type View,
  type ViewStyle,
} from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { FAST_OVERLAY_ENTER_EASING, MOTION_TIMING } from "./theme/motion";
import { useReducedMotion } from "./theme/use-reduced-motion";

const PressableView = Animated.createAnimatedComponent(Pressable);

type AnimatedPressableProps = Omit<ComponentProps<typeof Pressable>, "style"> & {
  ref?: Ref<View>;
  className?: string;
  style?: StyleProp<ViewStyle>;
  pressedScale?: number;
  pressedOpacity?: number;
};

/** The app's pressable surface: it shrinks and dims a little under the finger. */
export function AnimatedPressable({
  pressedScale = 0.97,
  pressedOpacity = 0.9,
  style,
  onPressIn,
  onPressOut,
  ...props
}: AnimatedPressableProps) {
  const press = useSharedValue(0);
  const reducedMotion = useReducedMotion();
  const { opacity, transform } = StyleSheet.flatten(style) ?? {};
  // Animated styles override static ones, whatever their order, so the caller's opacity or transform is applied here.
  const look = useAnimatedStyle(() => ({
    opacity: opacity ?? 1 - press.get() * (1 - pressedOpacity),
    transform: transform ?? [{ scale: 1 - press.get() * (1 - pressedScale) }],
  }));
  const moveTo = (target: 0 | 1) =>
    press.set(
      reducedMotion
        ? target
        : withTiming(target, { duration: MOTION_TIMING.micro, easing: FAST_OVERLAY_ENTER_EASING }),
    );
  return (
    <PressableView
      {...props}
      style={[look, style]}
      onPressIn={(event: GestureResponderEvent) => {
        moveTo(1);
        onPressIn?.(event);
      }}
      onPressOut={(event: GestureResponderEvent) => {
        moveTo(0);
        onPressOut?.(event);
      }}
    />
  );
}
