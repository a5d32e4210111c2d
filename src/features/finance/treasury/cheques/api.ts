import { useInfiniteQuery, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { AttemptKey } from "@/core/attempt-key";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import type { ChequeRecord } from "@/domain/accounting/records";
import { financeKeys } from "../../core/keys";
import { FINANCE_PAGE_SIZE, nextOffset } from "../../core/paging";
import { financeQuery } from "../../core/query";
import { type ChequePage, readCheque, readChequePage } from "../../core/readers";
import { type ChequeTransition, getCheque, listCheques, transitionCheque } from "../../core/requests/cheques";
import { useInvalidateFinance } from "../../core/use-invalidate-finance";
import { treasuryKeys } from "../keys";

export interface ChequeListFilters {
  view?: string;
  q?: string;
  partyId?: string;
  dueFrom?: string;
  dueTo?: string;
}

export type ChequeMoveInput = Omit<ChequeTransition, "idempotencyKey">;

export interface DueDateExtension {
  chequeId: string;
  dueDate: string;
  reason?: string;
}

interface ChequeChange {
  cheque: ChequeRecord;
  /** The service had recorded this very attempt before. */
  duplicate: boolean;
  message: string;
}

export async function listChequesFiltered(filters: ChequeListFilters & { limit: number; offset: number }) {
  const { view, q, partyId, dueFrom, dueTo, limit, offset } = filters;
  const query = financeQuery({ view, q: q?.trim(), partyId, dueFrom, dueTo, limit, offset });
  const result = await api.v0.treasury.cheques.get({ query });
  return readReply(result, "خطا در دریافت فهرست چک‌ها", readChequePage).payload;
}

export async function extendChequeDueDate({
  chequeId,
  dueDate,
  reason,
  idempotencyKey,
}: DueDateExtension & { idempotencyKey: string }): Promise<ChequeChange> {
  const result = await api.v0.treasury.cheques({ chequeId })["extend-due-date"].post({
    dueDate,
    reason: reason?.trim() || undefined,
    idempotencyKey,
  });
  const { payload, message } = readReply(result, "تمدید سررسید چک انجام نشد", readCheque);
  return { cheque: payload.cheque, duplicate: payload.duplicate === true, message };
}

/** One list view, as the service cuts it. */
export function useCheques(view: string, { pageSize = FINANCE_PAGE_SIZE, enabled = true } = {}) {
  const pages = useInfiniteQuery({
    queryKey: financeKeys.chequeList(view, pageSize),
    queryFn: ({ pageParam: offset }) => listCheques({ view, limit: pageSize, offset }),
    ...CHEQUE_PAGING,
    enabled,
  });
  return { ...pages, ...joinCheques(pages.data?.pages) };
}

export function useChequesFiltered(filters: ChequeListFilters, pageSize = FINANCE_PAGE_SIZE) {
  const pages = useInfiniteQuery({
    queryKey: treasuryKeys.cheques(filters, pageSize),
    queryFn: ({ pageParam: offset }) => listChequesFiltered({ ...filters, limit: pageSize, offset }),
    ...CHEQUE_PAGING,
  });
  return { ...pages, ...joinCheques(pages.data?.pages) };
}

const CHEQUE_PAGING = {
  initialPageParam: 0,
  getNextPageParam: (last: ChequePage, all: ChequePage[]) =>
    nextOffset(last, all, (page) => page.items.length),
};

function joinCheques(pages: ChequePage[] = []) {
  return {
    cheques: pages.flatMap((page) => page.items),
    total: pages[0]?.total ?? 0,
    totalAmount: pages[0]?.totalAmount,
  };
}

export function useCheque(chequeId: string | null | undefined) {
  const id = chequeId ?? "";
  return useQuery({
    queryKey: financeKeys.cheque(id),
    queryFn: () => getCheque(id),
    enabled: id !== "",
  });
}

export const useChequeTransition = () => useChequeChange<ChequeMoveInput>(transitionCheque);
export const useChequeExtendDueDate = () => useChequeChange<DueDateExtension>(extendChequeDueDate);

/** The same input keeps its key until it succeeds, so that a lost reply does not move the cheque twice. */
function useChequeChange<Input extends { chequeId: string }>(
  send: (input: Input & { idempotencyKey: string }) => Promise<ChequeChange>,
) {
  const client = useQueryClient();
  const [attempt] = useState(() => new AttemptKey());
  const invalidateFinance = useInvalidateFinance();
  return useMutation({
    mutationFn: (input: Input) => send({ ...input, idempotencyKey: attempt.of(input) }),
    onSuccess: () => {
      attempt.done();
      void invalidateFinance();
    },
    // The cheque may have moved all the same.
    onError: (_, { chequeId }) => void client.invalidateQueries({ queryKey: financeKeys.cheque(chequeId) }),
  });
}
