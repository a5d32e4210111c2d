import { useCallback, useLayoutEffect, useRef } from "react";
import { useOpening } from "./use-opening";

/** Tells what comes late whether the opening of the sheet in which it began still lasts. */
export function useStillOpen(isOpen: boolean): () => boolean {
  const opening = useOpening(isOpen);
  const shown = useRef(0);
  useLayoutEffect(() => {
    shown.current = isOpen ? opening : 0;
    return () => {
      shown.current = 0;
    };
  }, [isOpen, opening]);
  return useCallback(() => shown.current === opening, [opening]);
}
