import { useEffect } from "react";
import { onForeground } from "../on-foreground";
import { subscribeAccessRefresh } from "./refresh-signal";

const MIN_PAUSE_MS = 30_000;

/**
 * Calls `refresh` immediately and whenever `businessId` changes. Calls it again when the app returns to the foreground
 * or the server rejects a request for lack of a permission, but at most every half minute.
 */
export function useThrottledRefresh(
  businessId: string | null,
  refresh: (businessId: string) => Promise<void>,
) {
  useEffect(() => {
    if (!businessId) return;
    let last = Date.now();
    void refresh(businessId);
    const refreshAgain = () => {
      if (Date.now() - last < MIN_PAUSE_MS) return;
      last = Date.now();
      void refresh(businessId);
    };
    const stopSignal = subscribeAccessRefresh(refreshAgain);
    const stopForeground = onForeground(refreshAgain);
    return () => {
      stopSignal();
      stopForeground();
    };
  }, [businessId, refresh]);
}
