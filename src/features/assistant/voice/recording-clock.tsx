/*
 * Shows how long a recording has lasted, next to a pulsing dot. The time is the difference between
 * the current clock and `startedAt` rather than a count of ticks, so late or skipped ticks do not
 * add up to an error.
 */
import { useEffect, useState } from "react";
import { View } from "react-native";
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { formatVoiceDuration } from "@/domain/text/voice-duration";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";

/**
 * Shorter than a second, so that the shown second changes soon after the real one.
 */
const TICK_MS = 250;

export function RecordingClock({ startedAt, ink }: { startedAt: number; ink: string }) {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    setNow(Date.now());
    const timer = setInterval(() => setNow(Date.now()), TICK_MS);
    return () => clearInterval(timer);
  }, []);
  return (
    <View className="flex-row-reverse items-center gap-1.5">
      <PulsingDot color={ink} />
      <Text className="min-w-9 text-center font-num-medium text-[14px]" style={{ color: ink }}>
        {formatVoiceDuration(now - startedAt)}
      </Text>
    </View>
  );
}

function PulsingDot({ color }: { color: string }) {
  const opacity = useSharedValue(1);
  const reducedMotion = useReducedMotion();
  useEffect(() => {
    if (reducedMotion) return;
    // Fades to 0.25 and back without end: -1 repeats forever and `true` reverses every other run.
    opacity.set(
      withRepeat(withTiming(0.25, { duration: MOTION_TIMING.ambient, easing: BRAND_EASING }), -1, true),
    );
    return () => {
      // Cancelling leaves the opacity wherever the fade had got to, so it is set back to 1 for a
      // dot that stops pulsing.
      cancelAnimation(opacity);
      opacity.set(1);
    };
  }, [opacity, reducedMotion]);
  const pulse = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return <Animated.View style={[{ width: 8, height: 8, borderRadius: 4, backgroundColor: color }, pulse]} />;
}
