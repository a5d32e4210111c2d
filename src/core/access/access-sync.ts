import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef } from "react";
import { useBusinessId, useBusinessRestored } from "../session/business-store";
import { useRestored } from "../storage";
import { useAccessStore } from "./access-store";
import { useThrottledRefresh } from "./use-throttled-refresh";

/** Keeps the user's permissions up to date while the app runs, and invalidates all queries when they change. */
export function useAccessSync() {
  // Wait until both stores are restored. Before the business is restored, `clear` would erase the stored permissions.
  // If these were restored after the first refresh, they would overwrite its result, maybe with permissions for another
  // business.
  const isAccessRestored = useRestored(useAccessStore);
  const restored = useBusinessRestored() && isAccessRestored;
  const businessId = useBusinessId();
  const refresh = useAccessStore((state) => state.refresh);
  const clear = useAccessStore((state) => state.clear);

  useEffect(() => {
    if (restored && !businessId) clear();
  }, [restored, businessId, clear]);
  useThrottledRefresh(restored ? businessId : null, refresh);
  useRefetchUnderNewRights();
}

/** Invalidates all queries when the permissions change, as cached data may now contain too much or too little. */
function useRefetchUnderNewRights() {
  const queryClient = useQueryClient();
  const signature = useAccessStore(({ businessId, permissions }) =>
    permissions ? `${businessId}:${[...permissions].sort().join(",")}` : "",
  );
  const lastSeen = useRef("");
  useEffect(() => {
    if (!signature) return;
    if (lastSeen.current && lastSeen.current !== signature) void queryClient.invalidateQueries();
    lastSeen.current = signature;
  }, [signature, queryClient]);
}
