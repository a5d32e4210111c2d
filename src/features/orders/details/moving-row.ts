import { FadeIn, FadeOut, LinearTransition, ReduceMotion } from "react-native-reanimated";
import { MOTION_TIMING } from "@/ui/theme/motion";

/** A row that comes, goes and makes room without a jump. */
export const MOVING_ROW = {
  entering: FadeIn.duration(MOTION_TIMING.entrance).reduceMotion(ReduceMotion.System),
  exiting: FadeOut.duration(MOTION_TIMING.micro).reduceMotion(ReduceMotion.System),
  layout: LinearTransition.duration(MOTION_TIMING.micro).reduceMotion(ReduceMotion.System),
};
