import { useInfiniteQuery, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import type { ChequeRecord } from "@/domain/accounting/records";
import { treasuryV0, unwrapEnvelope } from "../../core/envelope";
import { financeKeys } from "../../core/keys";
import { FINANCE_PAGE_SIZE, nextOffset } from "../../core/paging";
import { financeQuery } from "../../core/query";
import {
  type ChequePage,
  type ChequeTransition,
  getCheque,
  listCheques,
  transitionCheque,
} from "../../core/requests/cheques";
import { financeRetry } from "../../core/retry";
import { useAttemptKey } from "../../core/use-attempt-key";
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
  const result = await treasuryV0.cheques.get({ query });
  return unwrapEnvelope<ChequePage>(result, "خطا در دریافت فهرست چک‌ها").payload;
}

export async function extendChequeDueDate({
  chequeId,
  dueDate,
  reason,
  idempotencyKey,
}: DueDateExtension & { idempotencyKey: string }): Promise<ChequeChange> {
  const result = await treasuryV0.cheques({ chequeId })["extend-due-date"].post({
    dueDate,
    reason: reason?.trim() || undefined,
    idempotencyKey,
  });
  const { payload, message } = unwrapEnvelope<{ cheque: ChequeRecord; duplicate?: unknown }>(
    result,
    "تمدید سررسید چک انجام نشد",
  );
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
  retry: financeRetry,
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
    retry: financeRetry,
  });
}

export const useChequeTransition = () => useChequeChange<ChequeMoveInput>(transitionCheque);
export const useChequeExtendDueDate = () => useChequeChange<DueDateExtension>(extendChequeDueDate);

/** The same input keeps its key until it succeeds, so that a lost reply does not move the cheque twice. */
function useChequeChange<Input extends { chequeId: string }>(
  send: (input: Input & { idempotencyKey: string }) => Promise<ChequeChange>,
) {
  const client = useQueryClient();
  const attempt = useAttemptKey();
  const invalidateFinance = useInvalidateFinance();
  return useMutation({
    mutationFn: (input: Input) => send({ ...input, idempotencyKey: attempt.keyFor(input) }),
    onSuccess: () => {
      attempt.reset();
      void invalidateFinance();
    },
    // The cheque may have moved all the same.
    onError: (_, { chequeId }) => void client.invalidateQueries({ queryKey: financeKeys.cheque(chequeId) }),
  });
}
