import { useEffect } from "react";
import { cancelAnimation, useSharedValue, withDelay, withRepeat, withTiming } from "react-native-reanimated";
import { BRAND_EASING, MOTION_TIMING } from "@/ui/theme/motion";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";

type LoopOptions = {
  /** Duration of one run from 0 to 1. A beat is `MOTION_TIMING.ambient` long. */
  beats: number;
  delayBeats?: number;
  /** Runs back from 1 to 0 instead of jumping to 0. */
  pingPong?: boolean;
};

const BEAT = MOTION_TIMING.ambient;

/** Returns a value that loops between 0 and 1 while `active`. If inactive or with reduced motion, it goes back to 0. */
export function useLoop(active: boolean, { beats, delayBeats = 0, pingPong = false }: LoopOptions) {
  const loop = useSharedValue(0);
  const reducedMotion = useReducedMotion();
  const runs = active && !reducedMotion;
  useEffect(() => {
    if (!runs) {
      loop.set(withTiming(0, { duration: MOTION_TIMING.entrance, easing: BRAND_EASING }));
      return;
    }
    const leg = withTiming(1, { duration: beats * BEAT, easing: BRAND_EASING });
    loop.set(0);
    loop.set(withDelay(delayBeats * BEAT, withRepeat(leg, -1, pingPong)));
    return () => cancelAnimation(loop);
  }, [loop, runs, beats, delayBeats, pingPong]);
  return loop;
}

/** Returns a value that moves to each new `target` within one beat. */
export function useProgressValue(target: number) {
  const value = useSharedValue(target);
  useEffect(() => {
    value.set(withTiming(target, { duration: BEAT, easing: BRAND_EASING }));
  }, [value, target]);
  return value;
}
