import { type ReactNode, useEffect } from "react";
import { View } from "react-native";
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";
import { useTheme } from "@/ui/theme/use-theme";

const DIM = 0.5;
const STILL = 0.7;

/** The pulsing opacity of loading placeholders; constant if the user prefers reduced motion. */
function usePulse() {
  const isStill = useReducedMotion();
  const opacity = useSharedValue(DIM);
  useEffect(() => {
    opacity.set(isStill ? STILL : withRepeat(withTiming(1, { duration: MOTION_TIMING.ambient }), -1, true));
    return () => cancelAnimation(opacity);
  }, [opacity, isStill]);
  return useAnimatedStyle(() => ({ opacity: opacity.get() }));
}

type PlaceholderProps = { label?: string; className?: string; children: ReactNode };

/** Wraps the blocks of one loading placeholder, so that they pulse together. */
export function Placeholder({ label = "در حال بارگذاری", className, children }: PlaceholderProps) {
  const pulse = usePulse();
  return (
    <Animated.View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={label}
      aria-busy
      className={className}
      style={pulse}
    >
      {children}
    </Animated.View>
  );
}

type BlockProps = { width: number | `${number}%`; height: number; radius?: number };

export function Block({ width, height, radius = 6 }: BlockProps) {
  const { colors } = useTheme();
  return <View style={{ width, height, borderRadius: radius, backgroundColor: colors.surface3 }} />;
}

/** Placeholder for two lines of text: a longer block above a shorter one. */
export function TextBlocks() {
  return (
    <View className="flex-1 items-end gap-2.5">
      <Block width="65%" height={13} />
      <Block width="40%" height={11} />
    </View>
  );
}
