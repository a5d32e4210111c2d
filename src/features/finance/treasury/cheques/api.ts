/*
 * Reads cheques and sends the two kinds of change to them: a move to another status and a later
 * due date. The read hooks pair a cache key with a request, and the paged ones add the paging
 * window to it. Both changes go through `useChequeChange`, which adds an idempotency key, sends
 * the input and then invalidates cached data. On success that covers the finance data, and on
 * failure just the cheque concerned.
 */
import { useMutation, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { AttemptKey } from "@/core/attempt-key";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import type { ChequeRecord } from "@/domain/accounting/records";
import { financeKeys } from "../../core/keys";
import { FINANCE_PAGE_SIZE } from "../../core/paging";
import { readCheque } from "../../core/readers";
import { usePages, useRecord } from "../../core/reads";
import {
  type ChequeListFilters,
  type ChequeTransition,
  getCheque,
  listCheques,
  transitionCheque,
} from "../../core/requests/cheques";
import { useInvalidateFinance } from "../../core/use-invalidate-finance";
import { treasuryKeys } from "../keys";

/**
 * The caller leaves out the key because `useChequeChange` adds it.
 */
export type ChequeMoveInput = Omit<ChequeTransition, "idempotencyKey">;

export interface DueDateExtension {
  chequeId: string;
  dueDate: string;
  reason?: string;
}

interface ChequeChange {
  cheque: ChequeRecord;
  /** Whether the service had already recorded this change for an earlier attempt. */
  duplicate: boolean;
  message: string;
}

export async function extendChequeDueDate({
  chequeId,
  dueDate,
  reason,
  idempotencyKey,
}: DueDateExtension & { idempotencyKey: string }): Promise<ChequeChange> {
  // A reason of only spaces is trimmed to an empty string and then sent as undefined, the same as
  // no reason at all.
  const result = await api.v0.treasury.cheques({ chequeId })["extend-due-date"].post({
    dueDate,
    reason: reason?.trim() || undefined,
    idempotencyKey,
  });
  const { payload, message } = readReply(result, "تمدید سررسید چک انجام نشد", readCheque);
  // Only a literal true counts as a duplicate, so an absent field means a new change.
  return { cheque: payload.cheque, duplicate: payload.duplicate === true, message };
}

/** Loads one of the service's cheque lists, such as "in_hand". */
export const useCheques = (view: string, { pageSize = FINANCE_PAGE_SIZE, enabled = true } = {}) =>
  usePages("cheques", financeKeys.chequeList(view, pageSize), (window) => listCheques({ view, ...window }), {
    pageSize,
    enabled,
  });

/**
 * The filters are part of the cache key, so each combination has its own pages. The window is
 * spread last, so its paging values win.
 */
export const useChequesFiltered = (filters: ChequeListFilters) =>
  usePages("cheques", treasuryKeys.cheques(filters, FINANCE_PAGE_SIZE), (window) =>
    listCheques({ ...filters, ...window }),
  );

export const useCheque = (id: string | null | undefined) => useRecord(id, financeKeys.cheque, getCheque);

export const useChequeTransition = () => useChequeChange<ChequeMoveInput>(transitionCheque);
export const useChequeExtendDueDate = () => useChequeChange<DueDateExtension>(extendChequeDueDate);

/** A retry with the same input reuses the idempotency key, so that after a lost response the change is not repeated. */
function useChequeChange<Input extends { chequeId: string }>(
  send: (input: Input & { idempotencyKey: string }) => Promise<ChequeChange>,
) {
  const client = useQueryClient();
  // The initializer runs once per mounted component, so the same `AttemptKey` survives renders and
  // a retry can find its key again.
  const [attempt] = useState(() => new AttemptKey());
  const invalidateFinance = useInvalidateFinance();
  return useMutation({
    mutationFn: (input: Input) => send({ ...input, idempotencyKey: attempt.of(input) }),
    onSuccess: () => {
      // Runs only on success. After an error the attempt must stay open, or a retry would go out
      // as a new change.
      attempt.done();
      // The promise is not returned, so the mutation finishes without waiting for the refetch.
      void invalidateFinance();
    },
    // The change may have been recorded although its response was lost.
    onError: (_, { chequeId }) => void client.invalidateQueries({ queryKey: financeKeys.cheque(chequeId) }),
  });
}
