/*
 * Draws a row of pressable steps joined by lines that fill as the flow advances. Each render
 * derives a step's look and whether it can be pressed from the active index and `canVisit`, so the
 * parent holds all the state of the flow. A press only reports the index to the parent. The lines
 * animate on their own when their filled flag changes.
 */
import { Fragment, useEffect } from "react";
import { Pressable, View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { convertEnglishToPersian } from "@/domain/text/digits";
import { cn } from "@/ui/cn";
import { withSelection } from "@/ui/haptic";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { StepDot, type StepState } from "./step-dot";

type StudioStepperProps = {
  steps: readonly { id: string; label: string }[];
  activeIndex: number;
  /** Returns whether a step can be opened. By default, only the steps before the current one can. */
  canVisit?: (index: number) => boolean;
  /**
   * Without this callback no step can be pressed, and the row only shows progress.
   */
  onStepPress?: (index: number) => void;
  disabled?: boolean;
};

const count = (number: number) => convertEnglishToPersian(String(number));

/** The steps of a flow, from right to left. Tapping a step opens it. */
export function StudioStepper({
  steps,
  activeIndex,
  canVisit = (index) => index < activeIndex,
  onStepPress,
  disabled = false,
}: StudioStepperProps) {
  // Undefined when the index is outside the list. The group then has no label, but the steps are
  // still drawn.
  const active = steps[activeIndex];
  const label = active && `مرحله ${count(activeIndex + 1)} از ${count(steps.length)}: ${active.label}`;
  return (
    <View role="group" aria-label={label} className="flex-row-reverse items-start px-3 pt-2 pb-1">
      {steps.map((step, index) => {
        const isOpen = canVisit(index);
        // A later step that can be opened also counts as done. With three steps, index 1 active
        // and step 2 open, the states are done, active, done; if step 2 is closed, it is upcoming.
        const isDone = index < activeIndex || isOpen;
        const state: StepState = index === activeIndex ? "active" : isDone ? "done" : "upcoming";
        // Looking done is not enough to be pressable: a past step that `canVisit` refuses keeps
        // its check mark but is disabled.
        const isEnabled = isOpen && onStepPress !== undefined && !disabled;
        return (
          <Fragment key={step.id}>
            {index > 0 ? <StepConnector filled={index <= activeIndex || state === "done"} /> : null}
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={`${step.label}، مرحله ${count(index + 1)}`}
              aria-selected={state === "active"}
              aria-disabled={!isEnabled}
              disabled={!isEnabled}
              hitSlop={6}
              onPress={withSelection(() => onStepPress?.(index))}
              className="w-14 items-center gap-0.5 active:opacity-70"
            >
              <StepDot number={index + 1} state={state} />
              <Text
                numberOfLines={1}
                className={cn(
                  "text-center text-[11px] leading-[17px]",
                  state === "active" && "font-medium",
                  state === "upcoming" && "text-muted-foreground",
                )}
              >
                {step.label}
              </Text>
            </Pressable>
          </Fragment>
        );
      })}
    </View>
  );
}

/** The line between a step and the previous one on its right. The line fills from right to left. */
function StepConnector({ filled }: { filled: boolean }) {
  // Starts at the final value, so a line that mounts filled does not grow from empty.
  const level = useSharedValue(filled ? 1 : 0);
  useEffect(() => {
    level.set(withTiming(filled ? 1 : 0, { duration: MOTION_TIMING.entrance, easing: BRAND_EASING }));
  }, [level, filled]);
  const fill = useAnimatedStyle(() => ({ transform: [{ scaleX: level.get() }] }));
  return (
    <View
      pointerEvents="none"
      className="-mx-2.5 mt-[18px] h-0.5 flex-1 overflow-hidden rounded-[1px] bg-border"
    >
      <Animated.View className="h-full w-full bg-accent" style={[FROM_THE_RIGHT, fill]} />
    </View>
  );
}

/**
 * Scaling works from the centre by default. This origin pins the right edge, so the fill grows
 * towards the left.
 */
const FROM_THE_RIGHT = { transformOrigin: "right" } as const;
