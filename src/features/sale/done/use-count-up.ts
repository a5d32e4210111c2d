import { useEffect, useState } from "react";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";

const DURATION_MS = 700;

/** Returns a number that counts up from 0 to `target`, fast at first. With reduced motion, returns `target` itself. */
export function useCountUp(target: number): number {
  const reducedMotion = useReducedMotion();
  const [shown, setShown] = useState(0);
  useEffect(() => {
    const startedAt = Date.now();
    const count = () => {
      const progress = Math.min(1, (Date.now() - startedAt) / DURATION_MS);
      // Round only the values in between, because the target may have decimals.
      setShown(progress < 1 ? Math.round(target * (1 - (1 - progress) ** 2)) : target);
      if (progress < 1) frame = requestAnimationFrame(count);
    };
    let frame = requestAnimationFrame(count);
    return () => cancelAnimationFrame(frame);
  }, [target]);
  return reducedMotion ? target : shown;
}
