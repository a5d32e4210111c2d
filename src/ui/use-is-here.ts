import { useCallback, useEffect, useRef } from "react";

/** Tells what comes late whether the screen that began it still stands. */
export function useIsHere(): () => boolean {
  const isHere = useRef(true);
  useEffect(() => {
    // In development a screen is taken down and put up again once.
    isHere.current = true;
    return () => {
      isHere.current = false;
    };
  }, []);
  return useCallback(() => isHere.current, []);
}
