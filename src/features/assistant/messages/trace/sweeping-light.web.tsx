import { StyleSheet, type TextStyle } from "react-native";
import { Text } from "@/ui/text";
import { MOTION_TIMING } from "@/ui/theme/motion";
import type { SweepingLightProps } from "./sweeping-light";

/** A browser cuts a background to the letters by itself. */
export const SweepingLight = ({ children, highlight, numberOfLines, style }: SweepingLightProps) => (
  <Text
    aria-hidden
    numberOfLines={numberOfLines}
    style={[
      style,
      StyleSheet.absoluteFill,
      styles.sweep,
      { backgroundImage: `linear-gradient(90deg, transparent, ${highlight}, transparent)` } as TextStyle,
    ]}
  >
    {children}
  </Text>
);

// Keyframes are read from a style sheet only.
const SWEEP: unknown = {
  color: "transparent",
  pointerEvents: "none",
  backgroundClip: "text",
  backgroundSize: "72px 100%",
  backgroundRepeat: "no-repeat",
  animationKeyframes: {
    from: { backgroundPosition: "calc(100% + 72px) 0" },
    to: { backgroundPosition: "-72px 0" },
  },
  animationDuration: `${3 * MOTION_TIMING.ambient}ms`,
  animationIterationCount: "infinite",
  animationTimingFunction: "ease-in-out",
};
const styles = StyleSheet.create({ sweep: SWEEP as TextStyle });
