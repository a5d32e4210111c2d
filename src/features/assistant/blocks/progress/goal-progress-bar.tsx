/*
 * Draws a thin line whose width follows the share of finished steps, and describes the same
 * progress to screen readers.
 */
import { useEffect } from "react";
import { View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import type { GoalSnapshot } from "@/domain/assistant/goal-records";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";

/** How much of a guided chat is done, as a line that fills from the right. */
export function GoalProgressBar({ snapshot }: { snapshot: GoalSnapshot }) {
  const { total, done } = snapshot;
  // A total of 0 gives 0, because 0 / 0 would be NaN and no valid width. Two of five done gives
  // 0.4, a width of 40%.
  const fraction = total > 0 ? done / total : 0;
  // Starts at the current fraction, so the line doesn't grow from zero when it first appears; only
  // later changes are animated.
  const filled = useSharedValue(fraction);
  useEffect(() => {
    filled.set(withTiming(fraction, { duration: MOTION_TIMING.entrance, easing: BRAND_EASING }));
  }, [filled, fraction]);
  const width = useAnimatedStyle(() => ({ width: `${filled.get() * 100}%` }));
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      aria-valuemin={0}
      aria-valuemax={total}
      aria-valuenow={done}
      aria-valuetext={textOf(snapshot)}
      className="h-0.5 flex-row-reverse bg-border"
    >
      <Animated.View className="h-full bg-accent" style={width} />
    </View>
  );
}

/**
 * If the third step is current and the total is 5, the text says step 3 of 5, followed by that
 * step's title. Without a current step there is no text.
 */
function textOf({ steps, total }: GoalSnapshot): string | undefined {
  const place = steps.findIndex(({ status }) => status === "current");
  if (place < 0) return undefined;
  return `قدم ${convertEnglishToPersian(`${place + 1} از ${total}`)}: ${steps[place].title}`;
}
