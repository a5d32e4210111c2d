import { StyleSheet, type TextStyle } from "react-native";
import { Text } from "@/ui/text";
import { MOTION_TIMING } from "@/ui/theme/motion";
import type { SweepingLightProps } from "./sweeping-light";

/** Browsers need no mask: `background-clip` limits the moving light to the letters. */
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

// Must go through `StyleSheet.create`: react-native-web ignores `animationKeyframes` in inline styles.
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
