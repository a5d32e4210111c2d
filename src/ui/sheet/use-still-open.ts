import { useCallback, useLayoutEffect, useRef } from "react";

/**
 * Tells what comes late whether this opening of a sheet still lasts. The form must have `useOpening` as its key, so
 * that it is never opened twice.
 */
export function useStillOpen(isOpen: boolean): () => boolean {
  const isShown = useRef(false);
  useLayoutEffect(() => {
    isShown.current = isOpen;
    return () => {
      isShown.current = false;
    };
  }, [isOpen]);
  return useCallback(() => isShown.current, []);
}
