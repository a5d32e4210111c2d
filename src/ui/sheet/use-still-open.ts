import { useCallback, useLayoutEffect, useRef } from "react";
import { useOpening } from "./use-opening";

/** For late results: returns a function that returns false once the sheet has closed, even if it has opened again. */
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
