import type { ReactNode } from "react";
import { View } from "react-native";
import Animated, { FadeIn, FadeInLeft, FadeInRight, FadeOut } from "react-native-reanimated";
import { Text } from "@/ui/text";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";

type StudioFlowStepViewProps = {
  /** Identifies the step. When it changes, the new step replaces the old one with an animation. */
  stepKey: string;
  direction: "forward" | "backward";
  children: ReactNode;
};

/** Shows a step and animates its entry. Steps go from right to left, so a later step comes in from the left. */
export function StudioFlowStepView({ stepKey, direction, children }: StudioFlowStepViewProps) {
  return (
    <Animated.View
      key={stepKey}
      entering={direction === "forward" ? FROM_LEFT : FROM_RIGHT}
      exiting={GOES}
      className="flex-1"
    >
      {children}
    </Animated.View>
  );
}

const FROM_LEFT = FadeInLeft.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);
const FROM_RIGHT = FadeInRight.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);
const GOES = FadeOut.duration(MOTION_TIMING.micro).easing(BRAND_EASING);
const APPEARS = FadeIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING);

export function StudioFlowStepIntro({ title, description }: { title: string; description?: string }) {
  return (
    <Animated.View entering={APPEARS}>
      <View className="gap-1 px-5">
        <Text accessibilityRole="header" className="font-bold text-[18px] leading-[28px]">
          {title}
        </Text>
        {description ? (
          <Text className="text-[13px] text-muted-foreground leading-[21px]">{description}</Text>
        ) : null}
      </View>
    </Animated.View>
  );
}
