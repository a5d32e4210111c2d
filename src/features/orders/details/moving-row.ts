import { FadeIn, FadeOut, LinearTransition, ReduceMotion } from "react-native-reanimated";
import { MOTION_TIMING } from "@/ui/theme/motion";

/** Animations of a list row: it fades in and out, and moves smoothly when other rows appear or disappear. */
export const MOVING_ROW = {
  entering: FadeIn.duration(MOTION_TIMING.entrance).reduceMotion(ReduceMotion.System),
  exiting: FadeOut.duration(MOTION_TIMING.micro).reduceMotion(ReduceMotion.System),
  layout: LinearTransition.duration(MOTION_TIMING.micro).reduceMotion(ReduceMotion.System),
};
