/*
 * Draws a still product outline on a base and lays three twinkling stars over it. Each star owns
 * its animation value, so the stars can start at different times; under reduced motion they stay
 * fully lit.
 */
import { useEffect } from "react";
import { View } from "react-native";
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import Svg, { Circle, Path, Rect } from "react-native-svg";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";
import { SCENE_BOX, type SceneProps } from "./scene";

/**
 * Positions are fractions of the scene size, delays are in milliseconds. The delay is also the
 * React key, so it has to differ between entries.
 */
const SPARKLES = [
  { top: 0.06, left: 0.12, scale: 0.9, delay: 0 },
  { top: 0.02, left: 0.62, scale: 1.15, delay: 400 },
  { top: 0.42, left: 0.78, scale: 0.7, delay: 800 },
];
const STAR = "M12 2L14.4 9.6L22 12L14.4 14.4L12 22L9.6 14.4L2 12L9.6 9.6Z";

/** A product on its stage, among sparkles. */
export function StagingScene({ color, mutedColor, size }: SceneProps) {
  return (
    <View style={{ width: size, height: size }}>
      <Svg width={size} height={size} viewBox={SCENE_BOX}>
        <Rect x={22} y={76} width={52} height={7} rx={3.5} fill={mutedColor} opacity={0.5} />
        <Rect x={32} y={34} width={32} height={40} rx={9} fill="none" stroke={color} strokeWidth={2.4} />
        <Circle cx={48} cy={48} r={4.5} fill={color} opacity={0.85} />
      </Svg>
      {SPARKLES.map((sparkle) => (
        <Sparkle key={sparkle.delay} {...sparkle} size={size} color={color} />
      ))}
    </View>
  );
}

type SparkleProps = (typeof SPARKLES)[number] & { size: number; color: string };

function Sparkle({ top, left, scale, delay, size, color }: SparkleProps) {
  const glow = useSharedValue(0);
  const rests = useReducedMotion();
  useEffect(() => {
    if (rests) {
      glow.set(1);
      return;
    }
    // One swing goes from 0 to 1; the repeat below reverses every second run, so the star dims as
    // smoothly as it lights up.
    const swing = withTiming(1, { duration: MOTION_TIMING.ambient, easing: Easing.inOut(Easing.quad) });
    glow.set(0);
    // The delay wraps the repeat, so it is waited for once and not before each swing.
    glow.set(withDelay(delay, withRepeat(swing, -1, true)));
    // The repeat has no end, so it has to be cancelled on unmount or before the effect runs again.
    return () => cancelAnimation(glow);
  }, [glow, delay, rests]);
  // With a scale of 1.15 the star grows from about 0.63 to 1.15 while its opacity goes from 0.25
  // to 1.
  const look = useAnimatedStyle(() => ({
    opacity: 0.25 + 0.75 * glow.get(),
    transform: [{ scale: (0.55 + 0.45 * glow.get()) * scale }],
  }));
  const side = 0.24 * size;
  return (
    <Animated.View
      pointerEvents="none"
      style={[{ position: "absolute", top: top * size, left: left * size }, look]}
    >
      <Svg width={side} height={side} viewBox="0 0 24 24">
        <Path d={STAR} fill={color} />
      </Svg>
    </Animated.View>
  );
}
