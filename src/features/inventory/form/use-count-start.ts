import { useCallback, useEffect, useRef } from "react";
import { useStore } from "zustand";
import { useStartStockCount } from "../stock/api";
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
  const isDue = useStore(
    form,
    ({ documentType, items, countStartedAt }) =>
      documentType === "COUNT" && items.length > 0 && countStartedAt === null,
  );
  const { mutateAsync, isError } = useStartStockCount();
  const running = useRef<Promise<void> | null>(null);

  const begin = useCallback(async () => {
    if (branchId === null) return;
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
    else form.setState({ countStartedAt: count.snapshotAt ?? new Date().toISOString() });
  }, [form, branchId, writeNow, mutateAsync]);

  const start = useCallback(() => {
    // Without a connection the count begins when it is saved; the form says so.
    running.current ??= begin()
      .catch(() => {})
      .finally(() => {
        running.current = null;
      });
    return running.current;
  }, [begin]);

  useEffect(() => {
    if (isDue) void start();
  }, [isDue, start]);

  return {
    hasFailed: isDue && isError,
    retry: () => void start(),
    /** A count that is on its way must be there before it is filled. */
    settled: async () => running.current,
  };
}
