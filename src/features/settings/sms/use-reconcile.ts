import { useCallback, useRef, useState } from "react";
import { currentAdminId } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import {
  usePendingSmsCreditPurchases,
  useReconcileSmsCreditPurchase,
  useRefreshSmsCredit,
} from "./credit-api";

/** Returns a function that tells whether the business and user are still the same as at the time of this call. */
export function sameContext() {
  const context = () => `${useBusinessStore.getState().currentBusinessId}:${currentAdminId()}`;
  const begun = context();
  return () => context() === begun;
}

/** Provides `reconcilePendingPurchases`, which makes the server check all pending payments. No-op during a check. */
export function useReconcile() {
  // This query is disabled, so only `reconcilePendingPurchases` fetches it. Nothing can be bought before it has loaded.
  const pending = usePendingSmsCreditPurchases(false);
  const { refetch } = pending;
  const { mutateAsync: examine } = useReconcileSmsCreditPurchase();
  const refresh = useRefreshSmsCredit();
  const [isReconciling, setIsReconciling] = useState(false);
  const [error, setError] = useState<unknown>(null);
  const isRunning = useRef(false);

  /** Returns true if the check succeeded and the business and user have not changed. */
  const reconcilePendingPurchases = useCallback(async (): Promise<boolean> => {
    if (isRunning.current || !useBusinessStore.getState().currentBusinessId || !currentAdminId())
      return false;
    isRunning.current = true;
    setIsReconciling(true);
    setError(null);
    const isSame = sameContext();
    try {
      const list = await refetch();
      if (!isSame()) return false;
      if (list.error) throw list.error;
      const outcomes = await Promise.allSettled((list.data?.items ?? []).map(({ id }) => examine(id)));
      const failed = outcomes.find((outcome) => outcome.status === "rejected");
      if (failed) throw failed.reason;
      // Refetch here, because `refresh` skips disabled queries and an outdated status could block new purchases.
      if (outcomes.length > 0 && isSame()) await refetch({ throwOnError: true });
      return isSame();
    } catch (failure) {
      if (isSame()) setError(failure);
      return false;
    } finally {
      await refresh();
      isRunning.current = false;
      setIsReconciling(false);
    }
  }, [refetch, examine, refresh]);

  return { pending, isReconciling: isReconciling || pending.isFetching, error, reconcilePendingPurchases };
}
