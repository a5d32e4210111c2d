import type { ReactNode } from "react";
import Animated, { ZoomIn } from "react-native-reanimated";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";

/** Zooms in the icon of a step or reply that has ended. To repeat the animation, change the `key`. */
export const PopIn = ({ children }: { children: ReactNode }) => (
  <Animated.View entering={ZoomIn.duration(MOTION_TIMING.entrance).easing(BRAND_EASING)}>
    {children}
  </Animated.View>
);
