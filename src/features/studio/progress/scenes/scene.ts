import { useEffect } from "react";
import { cancelAnimation, Easing, useSharedValue, withRepeat, withTiming } from "react-native-reanimated";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";

export type SceneProps = {
  /** For the subject of the drawing. */
  color: string;
  /** For frames, shadows and inactive parts. */
  mutedColor: string;
  /** Side of the square that the scene fills. */
  size: number;
};

/** The SVG `viewBox` of most scenes. */
export const SCENE_BOX = "0 0 96 96";

/**
 * Returns a value that runs from 0 to 1 in `duration` ms, again and again: it either restarts at 0 or swings back.
 * With reduced motion it stays at the value at which the drawing is complete.
 */
export function useSceneLoop(duration: number, kind: "restarts" | "swings") {
  const loop = useSharedValue(0);
  const rests = useReducedMotion();
  useEffect(() => {
    const swings = kind === "swings";
    if (rests) {
      loop.set(swings ? 1 : 0);
      return;
    }
    const easing = swings ? Easing.inOut(Easing.quad) : Easing.linear;
    loop.set(0);
    loop.set(withRepeat(withTiming(1, { duration, easing }), -1, swings));
    return () => cancelAnimation(loop);
  }, [loop, duration, kind, rests]);
  return loop;
}
