import { useEffect, useState } from "react";

/** More than lies between the taps of a double one. */
export const DEAF_MS = 500;

/** `pointerEvents` for buttons that appear where another was just pressed: its second tap must not press them too. */
export function useDeafAtFirst(ms = DEAF_MS): "box-only" | "auto" {
  const [isDeaf, setIsDeaf] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setIsDeaf(false), ms);
    return () => clearTimeout(timer);
  }, [ms]);
  return isDeaf ? "box-only" : "auto";
}
