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
 * Begins a count on the server with its first product. Begun only when it is saved, every sale made meanwhile would
 * look like goods that were found.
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
    // Meanwhile the document may have become another one.
    if (form.getState().stockIds?.document !== count.id) await discardStartedCount(count.id);
    else {
      form.setState({
        countStartedAt: count.snapshotAt ?? new Date().toISOString(),
        // An earlier attempt may have begun it, with the words of that moment: they are what is recorded.
        description: count.reason ?? "",
      });
    }
  }, [form, branchId, writeNow, mutateAsync]);

  const start = useCallback(() => {
    // One after the other: the document may have moved to another branch while its count was being opened.
    // Without a connection the count begins when it is saved; the form says so.
    latest.current = latest.current.then(begin).catch(() => {});
  }, [begin]);

  useEffect(() => {
    if (isDue) start();
  }, [isDue, start]);

  return {
    isStarting: isPending,
    failure: isDue ? error : null,
    retry: start,
    /** A count that is on its way must be there before it is filled. */
    settled: () => latest.current,
    /**
     * For what was begun for a document that is now another one, or none. Gives back what cannot be given up: a
     * document that was recorded though its reply was lost.
     */
    giveUp: async (id: string | null | undefined) => {
      await latest.current;
      if (!id) return null;
      const outcome = await discardStartedCount(id);
      // The list may have been read while the count was still open.
      void client.invalidateQueries({ queryKey: stockDocumentKeys.all });
      const kept = outcome === "kept" ? await findStockDocument(id) : null;
      return kept?.status === "ISSUED" ? kept : null;
    },
  };
}

const isStartDue = ({ documentType, items, countStartedAt }: InventoryDocumentDraft) =>
  documentType === "COUNT" && items.length > 0 && countStartedAt === null;
