/*
 * Reads inventory documents, as a paged list or one by one, and creates, edits and confirms them.
 * Each reply goes through `readReply` with a reader for the expected shape. The three mutations
 * share `useDocumentChange`, which refreshes the affected queries however the request ended and
 * shows the toast. Creation goes through a `MadeOnce`, which is given the means to find, send or
 * change a document, and an edit goes through `mergeReceipt` before it is sent.
 */
import {
  keepPreviousData,
  type QueryKey,
  useInfiniteQuery,
  useMutation,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { useState } from "react";
import { GENERIC_ERROR_MESSAGE } from "@/core/errors";
import { api } from "@/core/http/api";
import { attentionKeys } from "@/core/http/query-keys";
import { type Reply, readReply } from "@/core/http/reply";
import { amount, anything, list, nullable, orNone, record, rows } from "@/core/http/shape";
import type { InventoryDocumentStatus, InventoryDocumentType } from "@/domain/inventory/document-labels";
import { requestFingerprint } from "@/domain/orders/command-key";
import { MadeOnce } from "@/records/made-once";
import { showFailure, Toast } from "@/ui/toast";
import { inventoryDocumentKeys } from "../query-keys";
import { refreshStock } from "../refresh-stock";
import { amountOf } from "./line-total";
import { mergeReceipt } from "./merge-receipt";
import {
  type InventoryDocument,
  type InventoryDocumentInput,
  type InventoryDocumentLine,
  type InventoryDocumentSummary,
  normalizeInventoryDocument,
} from "./records";

export type InventoryDocumentFilters = {
  type?: InventoryDocumentType;
  status?: InventoryDocumentStatus;
  search?: string;
};

type InventoryDocumentListPage = { items: InventoryDocumentSummary[]; total: number };

const readPage = record<InventoryDocumentListPage>({ items: rows() });
const readDocument = record<InventoryDocument>({
  id: amount,
  items: orNone(list(record<InventoryDocumentLine>({ variantId: amount }))),
});

const PAGE_SIZE = 50;
const FAILED = "خطای نامشخص";

async function fetchPage(
  query: Record<string, string | number | undefined>,
  signal?: AbortSignal,
  failed = "فهرست اسناد دریافت نشد",
) {
  const result = await api.v0.documents.page.get({ query, fetch: { signal } });
  return readReply(result, failed, readPage).payload;
}

const fetchDocument = async (id: number) =>
  readReply(await api.v0.documents({ id }).get(), FAILED, nullable(readDocument)).payload;

/** The documents that match the filters. The previous documents stay until those for new filters have loaded. */
export function useInventoryDocumentPages({ search, ...filters }: InventoryDocumentFilters) {
  // These values also form the query key, so "ab " and "ab" share one cache entry, and a blank
  // search equals no search.
  const wanted = { ...filters, q: search?.trim() || undefined };
  return useInfiniteQuery({
    queryKey: [...inventoryDocumentKeys.list(wanted), "summary-pages"],
    // `limit` and `offset` stay out of the key, because all pages of one set of filters belong to
    // one entry.
    queryFn: ({ pageParam: offset, signal }) => fetchPage({ ...wanted, limit: PAGE_SIZE, offset }, signal),
    initialPageParam: 0,
    getNextPageParam: (last, pages) => {
      const loaded = pages.reduce((count, { items }) => count + items.length, 0);
      // The next offset is the number of documents loaded so far: with a total of 120, the offsets
      // are 0, 50 and 100, and then the list ends. An empty page ends it too, or a total that is
      // too high would make it request the same offset again and again.
      return last.items.length > 0 && loaded < last.total ? loaded : undefined;
    },
    placeholderData: keepPreviousData,
  });
}

export function useInventoryDocument(id: number | null | undefined) {
  return useQuery({
    queryKey: inventoryDocumentKeys.detail(id),
    queryFn: async () => {
      const document = await fetchDocument(Number(id));
      // Passes a null document through, since there is nothing to normalize.
      return document && normalizeInventoryDocument(document);
    },
    enabled: Boolean(id),
    // Edit forms must be filled with the latest copy.
    refetchOnMount: "always",
  });
}

/** Finds recent documents of the same type and branch, with the same variants and quantities. */
async function findAlike({ type, branchId, items }: InventoryDocumentInput): Promise<InventoryDocument[]> {
  const page = { type, limit: PAGE_SIZE, offset: 0 };
  const { items: newest } = await fetchPage(page, undefined, GENERIC_ERROR_MESSAGE);
  // The line count in the summary is a cheap first test, so at most five documents are fetched in
  // full to compare their goods.
  const alike = newest.slice(0, 5).filter(({ lineCount }) => lineCount === items.length);
  const documents = await Promise.all(alike.map(({ id }) => fetchDocument(id)));
  return documents
    .filter((one) => one !== null)
    .filter((one) => (one.branchId ?? one.branch?.id) === branchId && goodsOf(one.items) === goodsOf(items));
}

/**
 * Turns lines into one text that can be compared. Sorting makes their order irrelevant, while
 * repeated lines still count: variants 7 and 3 with amounts 2 and 1 give `3: 1,7: 2` in either
 * order.
 */
const goodsOf = (items: Pick<InventoryDocumentLine, "variantId" | "value">[] = []) =>
  String(items.map(({ variantId, value }) => `${variantId}: ${amountOf(value)}`).sort());

const updateDocument = async ({ id, ...input }: Partial<InventoryDocumentInput> & { id: number }) =>
  readReply(await api.v0.documents({ id }).patch(input), FAILED, anything);

export function useCreateInventoryDocument() {
  // The initializer runs once per mounted component, so whatever the instance keeps between
  // attempts survives renders. A new instance on each render would lose it.
  const [once] = useState(
    () =>
      new MadeOnce({
        find: findAlike,
        send: async (input: InventoryDocumentInput) =>
          readReply(await api.v0.documents.post(input), FAILED, anything),
        change: async ({ id, status }, input, sent): Promise<Reply<unknown>> => {
          // Update even if the input equals that of the first attempt, because an update whose reply was lost may have
          // changed the receipt since.
          if (status !== "CONFIRMED") return updateDocument({ id, description: "", ...input });
          // A confirmed receipt is not patched. If the input equals what was sent, the work is
          // already done, and the blank message lets `doneText` appear. Any other input must fail,
          // or the user would believe that the change was saved.
          if (requestFingerprint(input) === requestFingerprint(sent))
            return { payload: null, message: "", sent: {} };
          throw new Error("این رسید پیش از تغییر شما ثبت و تایید شده است؛ تفاوت را در سندی تازه بنویسید");
        },
      }),
  );
  return useDocumentChange({
    send: (input: InventoryDocumentInput) => once.make(input),
    doneText: "سند انبار با موفقیت ایجاد شد",
  });
}

/** `filled` is the receipt that the edit started from. */
export const useUpdateInventoryDocument = () =>
  useDocumentChange({
    // What is sent is the result of `mergeReceipt`, not the typed input itself. It gets the typed
    // values, the starting receipt and a function that fetches the server's copy.
    send: async ({ id, filled, ...typed }: InventoryDocumentInput & { id: number; filled: object }) =>
      updateDocument({ id, ...(await mergeReceipt(typed, filled, () => fetchDocument(id))) }),
    idOf: ({ id }) => id,
    doneText: "پیش‌نویس سند با موفقیت ویرایش شد",
  });

export const useConfirmInventoryDocument = () =>
  useDocumentChange({
    send: async (id: number) => readReply(await api.v0.documents({ id }).confirm.post(), FAILED, anything),
    idOf: (id) => id,
    movesStock: true,
    doneText: "سند انبار با موفقیت تایید شد",
  });

type DocumentChange<Input> = {
  send: (input: Input) => Promise<Reply<unknown>>;
  /**
   * Left out for creation, where the input has no id, so only the lists are refreshed and no
   * single document.
   */
  idOf?: (input: Input) => number;
  /**
   * If set, `refreshStock` receives the document keys. Otherwise they are invalidated here,
   * together with the attention query.
   */
  movesStock?: boolean;
  doneText: string;
};

function useDocumentChange<Input>({ send, idOf, movesStock = false, doneText }: DocumentChange<Input>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: send,
    // Refetch even after a failure, because the change may have been saved although its reply was lost.
    onSettled: (_reply, _error, input) => {
      const documents: QueryKey[] = [inventoryDocumentKeys.lists()];
      if (idOf) documents.push(inventoryDocumentKeys.detail(idOf(input)));
      if (movesStock) refreshStock(client, documents);
      else {
        // The refetches are neither awaited nor returned, so the mutation does not stay pending
        // until they end.
        for (const queryKey of [attentionKeys.attention(), ...documents])
          void client.invalidateQueries({ queryKey });
      }
    },
    onSuccess: ({ message }) => {
      Toast.show({ type: "success", text1: "موفق", text2: message || doneText });
    },
    onError: showFailure,
  });
}
