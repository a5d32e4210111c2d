import { useCallback, useRef, useState } from "react";
import { currentAdminId } from "@/core/session/auth-store";
import { useBusinessStore } from "@/core/session/business-store";
import {
  usePendingSmsCreditPurchases,
  useReconcileSmsCreditPurchase,
  useRefreshSmsCredit,
} from "./credit-api";

/** Whether the business and user are still those for whom something was begun. */
export function sameContext() {
  const context = () => `${useBusinessStore.getState().currentBusinessId}:${currentAdminId()}`;
  const begun = context();
  return () => context() === begun;
}

/** Has the server settle every purchase whose payment is open. One pass at a time; a second one is dropped. */
export function useReconcile() {
  // Fetched by a pass alone: until the old payments are known, nothing new may be bought.
  const pending = usePendingSmsCreditPurchases(false);
  const { refetch } = pending;
  const { mutateAsync: examine } = useReconcileSmsCreditPurchase();
  const refresh = useRefreshSmsCredit();
  const [isReconciling, setIsReconciling] = useState(false);
  const [error, setError] = useState<unknown>(null);
  const isRunning = useRef(false);

  /** True when all were examined, for the same business and user. */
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
