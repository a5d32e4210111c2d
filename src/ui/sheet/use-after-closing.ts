import { useEffect, useRef } from "react";
import { FAST_BOTTOM_SHEET_TIMING_CONFIG } from "../theme/motion";

/**
 * Returns a function that postpones an action until the sheet has slid away, so that whatever the action opens never
 * lies under or over the sheet. Of several actions only the last one runs.
 */
export function useAfterClosing(isOpen: boolean) {
  const pending = useRef<(() => void) | null>(null);
  useEffect(() => {
    if (isOpen) return;
    const timer = setTimeout(() => {
      const action = pending.current;
      pending.current = null;
      action?.();
    }, FAST_BOTTOM_SHEET_TIMING_CONFIG.duration);
    return () => clearTimeout(timer);
  }, [isOpen]);
  return (action: () => void) => {
    pending.current = action;
  };
}
