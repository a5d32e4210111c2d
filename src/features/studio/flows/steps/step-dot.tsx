/*
 * Draws one numbered circle of a stepper and animates it whenever its state changes. The state
 * becomes a number in a shared value, and the fill, the border and the halo behind the circle are
 * all computed from that single number, so they move together. The content is swapped separately:
 * a check mark replaces the number once the state is done.
 */
import Check from "lucide-react-native/icons/check";
import { useEffect } from "react";
import { View } from "react-native";
import Animated, {
  FadeIn,
  interpolate,
  interpolateColor,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
  ZoomIn,
} from "react-native-reanimated";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";

/** The state of a step as a number, so that the colours of its dot can be animated from one state to the next. */
const STEP_LEVELS = { upcoming: 0, active: 1, done: 2 };
/**
 * The input range for the interpolations below. It must list the values of `STEP_LEVELS` in
 * ascending order, because each output array is matched to it by position.
 */
const LEVELS = [0, 1, 2];

export type StepState = keyof typeof STEP_LEVELS;

export function StepDot({ number, state }: { number: number; state: StepState }) {
  const { colors } = useTheme();
  // Starts at the level of the first state, so a dot that mounts as done shows its final colours
  // at once.
  const level = useSharedValue(STEP_LEVELS[state]);
  useEffect(() => {
    const change = withTiming(STEP_LEVELS[state], {
      duration: MOTION_TIMING.entrance,
      easing: BRAND_EASING,
    });
    // Becoming active waits briefly, while the other changes start at once.
    level.set(state === "active" ? withDelay(MOTION_TIMING.micro, change) : change);
  }, [level, state]);

  const { surface, surface2, accent, border } = colors;
  const dot = useAnimatedStyle(() => ({
    backgroundColor: interpolateColor(level.get(), LEVELS, [surface2, surface, accent]),
    borderColor: interpolateColor(level.get(), LEVELS, [border, accent, accent]),
  }));
  // The halo is visible around level 1 only: at 1.5, halfway from active to done, its opacity is
  // 0.5 and its scale 0.8.
  const halo = useAnimatedStyle(() => ({
    opacity: interpolate(level.get(), LEVELS, [0, 1, 0]),
    transform: [{ scale: interpolate(level.get(), LEVELS, [0.6, 1, 0.6]) }],
  }));
  return (
    <View className="h-[38px] w-[38px] items-center justify-center">
      <Animated.View className="absolute h-[38px] w-[38px] rounded-full bg-accent-soft" style={halo} />
      <Animated.View
        className="h-7 w-7 items-center justify-center rounded-full"
        style={[{ borderWidth: 1.5 }, dot]}
      >
        {state === "done" ? (
          <Animated.View key="done" entering={CHECKED}>
            <Icon as={Check} size={ICON_SIZE.sm} color="accentForeground" />
          </Animated.View>
        ) : (
          <Animated.View key="number" entering={APPEARS}>
            <Text
              className={cn(
                "text-center text-[12px] leading-[18px]",
                state === "active" ? "font-bold text-link" : "font-medium text-muted-foreground",
              )}
            >
              {convertEnglishToPersian(String(number))}
            </Text>
          </Animated.View>
        )}
      </Animated.View>
    </View>
  );
}

const CHECKED = ZoomIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);
const APPEARS = FadeIn.duration(MOTION_TIMING.micro);
