/*
 * Connects the document screens to the server: hooks that load lists and single documents, and
 * hooks that post, reverse, pay or send them. Lists of all types end up as `DocumentRow` pages, so
 * a screen can show them alike. Reads are cached under keys built by `documentKey`. Posting and
 * reversing go through `useDocumentAction`, while payments use `useRecording`, which guards
 * against paying twice.
 */
import { useMutation } from "@tanstack/react-query";
import type { ExpenseDocument } from "@/domain/accounting/document-records";
import { financeKeys } from "../core/keys";
import { FINANCE_PAGE_SIZE, type FinancePage } from "../core/paging";
import { usePages, useRecord } from "../core/reads";
import { listExpenses } from "../core/requests/expenses";
import type { PageWindow } from "../core/requests/money-accounts";
import { listVouchers } from "../core/requests/vouchers";
import { useInvalidateFinance } from "../core/use-invalidate-finance";
import { useRecording } from "../core/use-recording";
import type { DocumentListQuery } from "./document-list-query";
import { type DocumentRow, expenseRow, transferRow, voucherRow } from "./document-row";
import {
  type ExpensePayment,
  getExpense,
  getPurchase,
  getTransfer,
  getVoucher,
  listTransfers,
  payExpense,
  postExpense,
  postVoucher,
  reverseExpense,
  reverseTransfer,
  reverseVoucher,
  sendVoucherSms,
} from "./requests";

const documentKey = (...parts: unknown[]) => financeKeys.area("documents", ...parts);

type DocumentRowPage = FinancePage<DocumentRow>;

/**
 * A type other than "EXPENSE" or "TRANSFER" is loaded as vouchers, so a new document type needs
 * its own branch before the last two lines. `total` is passed on unchanged, because each item
 * yields exactly one row.
 */
async function loadRows({ type, filters }: DocumentListQuery, window: PageWindow): Promise<DocumentRowPage> {
  // `window` is spread last, so its `limit` and `offset` win over any in the filters.
  const asked = { ...filters, ...window };
  if (type === "EXPENSE") {
    const { items, total } = await listExpenses(asked);
    return { items: items.map(expenseRow), total };
  }
  if (type === "TRANSFER") {
    const { items, total } = await listTransfers(asked);
    return { items: items.map(transferRow), total };
  }
  const { items, total } = await listVouchers(asked);
  return { items: items.map(voucherRow), total };
}

/** The documents of one type, page by page. */
export const useDocumentList = (query: DocumentListQuery, { pageSize = FINANCE_PAGE_SIZE } = {}) =>
  usePages(
    "rows",
    documentKey("list", query.type, query.filters, pageSize),
    (window) => loadRows(query, window),
    {
      pageSize,
    },
  );

type DocumentId = string | null | undefined;

/**
 * Takes the kind first and the id later, because `useRecord` gets the id separately and it may
 * still be null. The kind keeps, say, a voucher and an expense with equal ids apart in the cache.
 */
const keyOf = (kind: string) => (id: string) => documentKey(kind, id);

export const useVoucher = (id: DocumentId) => useRecord(id, keyOf("voucher"), getVoucher);
export const useExpense = (id: DocumentId) => useRecord(id, keyOf("expense"), getExpense);
export const useTransfer = (id: DocumentId) => useRecord(id, keyOf("transfer"), getTransfer);
export const usePurchase = (id: DocumentId) => useRecord(id, keyOf("purchase"), getPurchase);

export const usePostVoucher = () => useDocumentAction(postVoucher);
export const usePostExpense = () => useDocumentAction(postExpense);

/**
 * A mutation function takes a single variable, so the id and the reason are passed as one object
 * and unpacked here. The same goes for the two hooks below.
 */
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

type PaymentOfExpense = {
  expenseId: string;
  body: ExpensePayment;
  /** How much of the expense had been paid when the user began this payment. */
  paidAmount: ExpenseDocument["paidAmount"];
};

/** An expense can be paid in parts. After a lost response, `paidAmount` shows whether the payment was recorded. */
export const usePayExpense = () =>
  useRecording(
    ({ expenseId, body }: PaymentOfExpense, idempotencyKey) => payExpense(expenseId, body, idempotencyKey),
    {
      // Suppose 0 was paid when the user sent 300 and the response was lost. If the server still
      // says 0, the payment is missing. If it says 300, the payment was recorded: a next payment
      // begun at 300 shows that the user knows this and is sent with a new key, whereas one begun
      // at 0 makes `useRecording` stop with a notice.
      findEarlier: async (earlier, next) => {
        // Asks the server directly, since a cached expense could still show the amount from before
        // the lost payment.
        const { paidAmount } = await getExpense(earlier.expenseId);
        // A strict comparison, so both amounts must come in the same representation, as read by
        // `getExpense`.
        if (paidAmount === earlier.paidAmount) return "missing";
        return paidAmount === next.paidAmount ? "known to the user" : "new to the user";
      },
    },
  );

/** Refetches nothing, since a text message changes no finance data. */
export const useSendVoucherSms = () => useMutation({ mutationFn: sendVoucherSms });

/**
 * Shared by the actions that change a document's state. It sends no idempotency key and keeps no
 * memory of lost responses, so payments do not belong here.
 */
function useDocumentAction<Variables, Result>(act: (variables: Variables) => Promise<Result>) {
  const invalidateFinance = useInvalidateFinance();
  return useMutation({
    mutationFn: act,
    // Runs only on success. The refetch is not awaited, so the mutation finishes without waiting
    // for the lists to reload.
    onSuccess: () => {
      void invalidateFinance();
    },
  });
}
