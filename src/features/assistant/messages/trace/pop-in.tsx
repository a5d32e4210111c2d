import type { ReactNode } from "react";
import Animated, { ZoomIn } from "react-native-reanimated";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";

/** For the icon of something that has just ended; give it a key that changes with the state. */
export const PopIn = ({ children }: { children: ReactNode }) => (
  <Animated.View entering={ZoomIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING)}>
    {children}
  </Animated.View>
);
