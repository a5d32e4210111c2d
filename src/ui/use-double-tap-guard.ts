import { useEffect, useState } from "react";

/** More than lies between the taps of a double one. */
export const DOUBLE_TAP_MS = 500;

/** `pointerEvents` for buttons that appear where another was just pressed: its second tap must not press them too. */
export function useDoubleTapGuard(ms = DOUBLE_TAP_MS): "box-only" | "auto" {
  const [ignoresTaps, setIgnoresTaps] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setIgnoresTaps(false), ms);
    return () => clearTimeout(timer);
  }, [ms]);
  return ignoresTaps ? "box-only" : "auto";
}
