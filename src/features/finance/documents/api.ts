import { useInfiniteQuery, useMutation, useQuery } from "@tanstack/react-query";
import { financeKeys } from "../core/keys";
import { FINANCE_PAGE_SIZE, nextOffset } from "../core/paging";
import type { PageWindow } from "../core/requests/money-accounts";
import { useInvalidateFinance } from "../core/use-invalidate-finance";
import type { DocumentListQuery } from "./document-list-query";
import { type DocumentRow, expenseRow, transferRow, voucherRow } from "./document-row";
import {
  type ExpensePayment,
  getExpense,
  getPurchase,
  getTransfer,
  getVoucher,
  listExpenseDocuments,
  listTransfers,
  listVoucherDocuments,
  payExpense,
  postExpense,
  postVoucher,
  reverseExpense,
  reverseTransfer,
  reverseVoucher,
  sendVoucherSms,
} from "./requests";

const documentKey = (...parts: unknown[]) => financeKeys.area("documents", ...parts);

type DocumentRowPage = { rows: DocumentRow[]; total: number };

async function loadRows({ type, filters }: DocumentListQuery, window: PageWindow): Promise<DocumentRowPage> {
  const asked = { ...filters, ...window };
  if (type === "EXPENSE") {
    const { items, total } = await listExpenseDocuments(asked);
    return { rows: items.map(expenseRow), total };
  }
  if (type === "TRANSFER") {
    const { items, total } = await listTransfers(asked);
    return { rows: items.map(transferRow), total };
  }
  const { items, total } = await listVoucherDocuments(asked);
  return { rows: items.map(voucherRow), total };
}

/** The documents of one type, page by page. */
export function useDocumentList(query: DocumentListQuery, { pageSize = FINANCE_PAGE_SIZE } = {}) {
  const list = useInfiniteQuery({
    queryKey: documentKey("list", query.type, query.filters, pageSize),
    queryFn: ({ pageParam: offset }) => loadRows(query, { limit: pageSize, offset }),
    initialPageParam: 0,
    getNextPageParam: (last: DocumentRowPage, all) => nextOffset(last, all, ({ rows }) => rows.length),
  });
  const pages = list.data?.pages ?? [];
  return { ...list, rows: pages.flatMap(({ rows }) => rows), total: pages[0]?.total ?? 0 };
}

type DocumentId = string | null | undefined;

export const useVoucher = (id: DocumentId) => useDocument("voucher", getVoucher, id);
export const useExpense = (id: DocumentId) => useDocument("expense", getExpense, id);
export const useTransfer = (id: DocumentId) => useDocument("transfer", getTransfer, id);
export const usePurchase = (id: DocumentId) => useDocument("purchase", getPurchase, id);

function useDocument<Document>(kind: string, get: (id: string) => Promise<Document>, documentId: DocumentId) {
  const id = documentId || "";
  return useQuery({
    queryKey: documentKey(kind, id),
    queryFn: () => get(id),
    enabled: id !== "",
  });
}

export const usePostVoucher = () => useDocumentAction(postVoucher);
export const usePostExpense = () => useDocumentAction(postExpense);

export const useReverseVoucher = () =>
  useDocumentAction(({ voucherId, reason }: { voucherId: string; reason: string }) =>
    reverseVoucher(voucherId, reason),
  );
export const useReverseExpense = () =>
  useDocumentAction(({ expenseId, reason }: { expenseId: string; reason: string }) =>
    reverseExpense(expenseId, reason),
  );
export const useReverseTransfer = () =>
  useDocumentAction(({ transferId, reason }: { transferId: string; reason: string }) =>
    reverseTransfer(transferId, reason),
  );

export type PayExpense = {
  expenseId: string;
  body: ExpensePayment;
  /** The screen keeps it over failed tries, so that nothing is paid twice. */
  idempotencyKey: string;
};

export const usePayExpense = () =>
  useDocumentAction(({ expenseId, body, idempotencyKey }: PayExpense) =>
    payExpense(expenseId, body, idempotencyKey),
  );

/** A text message changes nothing in the books. */
export const useSendVoucherSms = () => useMutation({ mutationFn: sendVoucherSms });

function useDocumentAction<Variables, Result>(act: (variables: Variables) => Promise<Result>) {
  const invalidateFinance = useInvalidateFinance();
  return useMutation({
    mutationFn: act,
    onSuccess: () => {
      void invalidateFinance();
    },
  });
}
