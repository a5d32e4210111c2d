import { useEffect, useState } from "react";

/** Longer than the time between the two taps of a double tap. */
export const DOUBLE_TAP_MS = 500;

/**
 * Returns the `pointerEvents` for buttons that appear where the user has just tapped, so that the second tap of a
 * double tap does not press them.
 */
export function useDoubleTapGuard(ms = DOUBLE_TAP_MS): "box-only" | "auto" {
  const [ignoresTaps, setIgnoresTaps] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setIgnoresTaps(false), ms);
    return () => clearTimeout(timer);
  }, [ms]);
  return ignoresTaps ? "box-only" : "auto";
}
