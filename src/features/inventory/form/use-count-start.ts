import { useQueryClient } from "@tanstack/react-query";
import { useCallback, useEffect, useRef } from "react";
import { useStore } from "zustand";
import { stockDocumentKeys } from "../query-keys";
import { findStockDocument, useStartStockCount } from "../stock/api";
import { discardStartedCount } from "../stock/count";
import type { InventoryDocumentDraft } from "./document-draft";
import { type DocumentForm, renewDocumentId } from "./document-form";
import { takeSubmissionIds } from "./submit-document";

type CountStartOptions = {
  branchId: number | null;
  writeNow: (draft: InventoryDocumentDraft) => Promise<void>;
};

/**
 * Starts a count on the service as soon as it has its first product. If the count only started when it is saved, items
 * sold after they were counted could look like surplus stock.
 */
export function useCountStart(form: DocumentForm, { branchId, writeNow }: CountStartOptions) {
  const client = useQueryClient();
  const isDue = useStore(form, isStartDue);
  const { mutateAsync, error, isPending } = useStartStockCount();
  const latest = useRef(Promise.resolve());

  const begin = useCallback(async () => {
    const isStillHere = branchId !== null && form.getState().branchId === branchId;
    if (!isStillHere || !isStartDue(form.getState())) return;
    const id = takeSubmissionIds(form).document;
    await writeNow(form.getState());
    const { items, description } = form.getState();
    const newId = () => {
      const renewed = renewDocumentId(form);
      void writeNow(form.getState());
      return renewed;
    };
    const variantIds = items.map(({ variantId }) => variantId);
    const plan = { id, branchId, reason: description.trim() || null, variantIds, lines: [] };
    const count = await mutateAsync({ plan, newId });
    // If the type or branch was changed during the request, this count no longer belongs to the document.
    if (form.getState().stockIds?.document !== count.id) await discardStartedCount(count.id);
    else {
      form.setState({
        countStartedAt: count.snapshotAt ?? new Date().toISOString(),
        // An earlier attempt may have started the count with another description, which the service keeps.
        description: count.reason ?? "",
      });
    }
  }, [form, branchId, writeNow, mutateAsync]);

  const start = useCallback(() => {
    // Wait for the previous start, because the user may change the branch while a count is being started.
    // If a start fails, for example offline, the form says so, and saving the count starts it.
    latest.current = latest.current.then(begin).catch(() => {});
  }, [begin]);

  useEffect(() => {
    if (isDue) start();
  }, [isDue, start]);

  return {
    isStarting: isPending,
    failure: isDue ? error : null,
    retry: start,
    /** Resolves when the latest start has finished, even if it failed. Wait for this before saving the count. */
    settled: () => latest.current,
    /**
     * Cancels the count with this id if it is still open, after the user has discarded the form or changed its type or
     * branch. Returns the document if an earlier save, whose reply was lost, has already issued it; otherwise null.
     */
    giveUp: async (id: string | null | undefined) => {
      await latest.current;
      if (!id) return null;
      const outcome = await discardStartedCount(id);
      // The cached list may still show the count as open.
      void client.invalidateQueries({ queryKey: stockDocumentKeys.all });
      const kept = outcome === "kept" ? await findStockDocument(id) : null;
      return kept?.status === "ISSUED" ? kept : null;
    },
  };
}

const isStartDue = ({ documentType, items, countStartedAt }: InventoryDocumentDraft) =>
  documentType === "COUNT" && items.length > 0 && countStartedAt === null;
