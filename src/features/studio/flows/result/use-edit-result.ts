/*
 * Sends a described change for one base iteration of a run and reports success as a boolean
 * instead of throwing. Errors are shown here as a toast, so the caller only has to decide whether
 * to keep its text.
 */
import { useState } from "react";
import { AttemptKey } from "@/core/attempt-key";
import { getUserFacingErrorMessage } from "@/core/errors";
import type { StudioRun } from "@/domain/studio/run";
import { Toast } from "@/ui/toast";
import { useEditStudioResult } from "../../runs/actions";

const EDITABLE = ["PRODUCT_STAGING", "BANNER_SLIDER", "VIRTUAL_MODEL"];

type EditResultOptions = { run: StudioRun | null; baseIterationId: string | null; onAccepted: () => void };

/** Returns `submit`, which has the server change a finished picture as the user describes. */
export function useEditResult({ run, baseIterationId, onAccepted }: EditResultOptions) {
  const edit = useEditStudioResult();
  // The initializer runs once, so every submit from this mounted component uses the same
  // `AttemptKey`.
  const [orderKey] = useState(() => new AttemptKey());
  return {
    isOffered: baseIterationId !== null && EDITABLE.includes(run?.operationType ?? ""),
    isBusy: edit.isPending,
    /** Resolves to whether the server accepted the change. */
    async submit(prompt: string): Promise<boolean> {
      // Nothing is sent and no toast appears in these cases; the caller just gets false.
      if (!run || !baseIterationId || edit.isPending) return false;
      const change = { runId: run.id, baseIterationId, prompt };
      try {
        await edit.mutateAsync({ ...change, idempotencyKey: orderKey.of(change) });
        // Called only after the server has accepted; a failed request skips it and `onAccepted`.
        orderKey.done();
        onAccepted();
        return true;
      } catch (error) {
        const text2 = getUserFacingErrorMessage(error, "اعمال تغییر ناموفق بود.");
        Toast.show({ type: "error", text1: "اصلاح تصویر", text2 });
        return false;
      }
    },
  };
}
