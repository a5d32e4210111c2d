import { useRef } from "react";
import { Animated } from "react-native";
import { BRAND_NATIVE_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";
import { useTheme } from "@/ui/theme/use-theme";

/** A short flash over the camera preview when a photo is taken. There is none if the user prefers reduced motion. */
export function useFlash() {
  const { colors } = useTheme();
  const isStill = useReducedMotion();
  const opacity = useRef(new Animated.Value(0)).current;
  return {
    flash: () => {
      if (isStill) return;
      opacity.setValue(0.7);
      Animated.timing(opacity, {
        toValue: 0,
        duration: MOTION_TIMING.entrance,
        easing: BRAND_NATIVE_EASING,
        useNativeDriver: true,
      }).start();
    },
    layer: (
      <Animated.View
        style={{
          position: "absolute",
          inset: 0,
          pointerEvents: "none",
          opacity,
          backgroundColor: colors.background,
        }}
      />
    ),
  };
}
