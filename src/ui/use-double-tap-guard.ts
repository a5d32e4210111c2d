import { useEffect, useState } from "react";

/** Longer than the time between the two taps of a double tap. */
export const DOUBLE_TAP_MS = 500;

/** `pointerEvents` for buttons that appear where the user has just tapped: a double tap must not press them too. */
export function useDoubleTapGuard(ms = DOUBLE_TAP_MS): "box-only" | "auto" {
  const [ignoresTaps, setIgnoresTaps] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setIgnoresTaps(false), ms);
    return () => clearTimeout(timer);
  }, [ms]);
  return ignoresTaps ? "box-only" : "auto";
}
