import { useCallback, useEffect, useState } from "react";
import { AppState } from "react-native";
import { useBusinessId } from "@/core/session/business-store";
import { Toast } from "@/ui/toast";
import { saleDraftKeyFor, saleDraftPersistence } from "./draft";
import { openSaleDraft, saveHeldSale } from "./draft-session";
import { useSellFlowStore } from "./store";

type Opening = { businessId: string | null; error: unknown };

/** Restores the unfinished sale, and saves every change while the component is mounted. */
export function useSaleDraft() {
  const businessId = useBusinessId();
  const isHeld = useSellFlowStore((sale) => sale.draftReady && sale.draftBusinessId === businessId);
  const [opening, setOpening] = useState<Opening | null>(isHeld ? { businessId, error: null } : null);
  const [attempt, setAttempt] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt opens the draft again
  useEffect(
    () =>
      openSaleDraft(businessId, {
        onReady: ({ isRestored }) => {
          setOpening({ businessId, error: null });
          if (isRestored)
            Toast.show({
              type: "info",
              text1: "پیش‌نویس بازیابی شد",
              text2: "سفارش ناتمام قبلی بارگذاری شد",
            });
        },
        onFailed: (error) => setOpening({ businessId, error }),
      }),
    [businessId, attempt],
  );

  useEffect(() => {
    const listener = AppState.addEventListener("change", (state) => {
      // Once the app is in the background, Android may kill it at any time.
      if (state !== "active") saveHeldSale(businessId);
    });
    return () => listener.remove();
  }, [businessId]);

  const current = opening?.businessId === businessId ? opening : null;
  return {
    ready: isHeld && current !== null && current.error === null,
    error: current?.error ?? null,
    retryHydration: useCallback(() => {
      setOpening(null);
      setAttempt((count) => count + 1);
    }, []),
  };
}

/** `clearDraft` deletes the business's stored sale. Saves that are still in progress do not bring it back. */
export function useSaleDraftClear() {
  const businessId = useBusinessId();
  const clearDraft = useCallback(() => saleDraftPersistence.clear(saleDraftKeyFor(businessId)), [businessId]);
  return { clearDraft };
}
