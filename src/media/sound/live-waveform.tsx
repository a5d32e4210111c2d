import { useEffect, useState } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import Animated, {
  Easing,
  makeMutable,
  type SharedValue,
  useAnimatedStyle,
  withRepeat,
  withSequence,
  withTiming,
} from "react-native-reanimated";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";

const BARS = 30;
const AT_REST = 0.2;

type LiveWaveformProps = {
  /** Moves the bars as if someone were speaking. */
  active?: boolean;
  /** Makes all bars pulse together, to show that the user has to wait. */
  processing?: boolean;
  barWidth?: number;
  barGap?: number;
  barRadius?: number;
  barColor?: string;
  height?: number;
  /** Multiplies the height of the bars while `active`. */
  sensitivity?: number;
  /** Milliseconds between two movements. */
  updateRate?: number;
  style?: StyleProp<ViewStyle>;
};

/** A strip of bars that move while the app records or the user has to wait. They do not show the actual sound. */
export function LiveWaveform({
  active = false,
  processing = false,
  barWidth = 3,
  barGap = 1,
  barRadius = 1.5,
  barColor = "#71717a",
  height = 64,
  sensitivity = 1,
  updateRate = 30,
  style,
}: LiveWaveformProps) {
  const reducedMotion = useReducedMotion();
  const [levels] = useState(() => Array.from({ length: BARS }, () => makeMutable(AT_REST)));

  useEffect(() => {
    if (reducedMotion) {
      for (const [bar, level] of levels.entries()) {
        level.set(active || processing ? 0.25 + 0.55 * bell(bar) : AT_REST);
      }
    } else if (processing) {
      for (const level of levels) pulse(level);
    } else if (!active) {
      for (const level of levels) moveTo(level, AT_REST, MOTION_TIMING.entrance);
    } else {
      const nextLevels = speech(sensitivity);
      const timer = setInterval(() => {
        for (const [bar, value] of nextLevels().entries()) moveTo(levels[bar], value, MOTION_TIMING.micro);
      }, updateRate);
      return () => clearInterval(timer);
    }
  }, [levels, active, processing, reducedMotion, sensitivity, updateRate]);

  const bar = { width: barWidth, marginHorizontal: barGap / 2, borderRadius: barRadius };
  return (
    <View
      accessible={false}
      className="w-full flex-row items-center justify-center overflow-hidden"
      style={[{ height }, style]}
    >
      {levels.map((level, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change places
        <AnimatedBar key={index} level={level} fullHeight={height * 0.7} style={bar} color={barColor} />
      ))}
    </View>
  );
}

type AnimatedBarProps = { level: SharedValue<number>; fullHeight: number; color: string; style: ViewStyle };

function AnimatedBar({ level, fullHeight, color, style }: AnimatedBarProps) {
  const size = useAnimatedStyle(() => ({ height: level.get() * fullHeight }));
  return <Animated.View style={[style, { backgroundColor: color }, size]} />;
}

/** 1 in the middle of the strip, and less towards both ends. */
const bell = (bar: number) => Math.exp(-(((bar / BARS - 0.5) * 2) ** 2));

function moveTo(level: SharedValue<number>, value: number, duration: number) {
  level.set(withTiming(value, { duration, easing: BRAND_EASING }));
}

function pulse(level: SharedValue<number>) {
  const beat = { duration: MOTION_TIMING.ambient, easing: Easing.inOut(Easing.ease) };
  level.set(AT_REST);
  level.set(withRepeat(withSequence(withTiming(1, beat), withTiming(AT_REST, beat)), -1));
}

/**
 * Returns a function that returns the next level of every bar. The levels resemble those of a voice: a wave that runs
 * through the strip, swells and fades.
 */
function speech(sensitivity: number) {
  let phase = 0;
  let loudness = 0.4;
  let target = 0.4;
  return () => {
    if (Math.random() < 0.1) target = 0.3 + 0.6 * Math.random();
    loudness = 0.9 * loudness + 0.1 * target;
    phase += 0.2;
    return Array.from({ length: BARS }, (_, bar) => {
      const wave = Math.sin(phase + 0.3 * bar) + 1;
      const jitter = 0.6 * Math.random();
      return Math.max(0.15, loudness * bell(bar) * (0.5 + 0.25 * wave) * (0.7 + jitter) * sensitivity);
    });
  };
}
