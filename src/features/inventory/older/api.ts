import {
  keepPreviousData,
  type QueryKey,
  useInfiniteQuery,
  useMutation,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { attentionKeys } from "@/core/http/query-keys";
import { type Reply, readReply } from "@/core/http/reply";
import { amount, anything, list, nullable, orNone, record, rows } from "@/core/http/shape";
import type { InventoryDocumentStatus, InventoryDocumentType } from "@/domain/inventory/document-labels";
import { Toast } from "@/ui/toast";
import { inventoryDocumentKeys } from "../query-keys";
import { refreshStock } from "../refresh-stock";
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

/** The documents that pass the filters. Those of the last filters stay until the new ones are here. */
export function useInventoryDocumentPages({ search, ...filters }: InventoryDocumentFilters) {
  const wanted = { ...filters, q: search?.trim() || undefined };
  return useInfiniteQuery({
    queryKey: [...inventoryDocumentKeys.list(wanted), "summary-pages"],
    queryFn: async ({ pageParam: offset, signal }) => {
      const query = { ...wanted, limit: PAGE_SIZE, offset };
      const result = await api.v0.documents.page.get({ query, fetch: { signal } });
      return readReply(result, "فهرست اسناد دریافت نشد", readPage).payload;
    },
    initialPageParam: 0,
    getNextPageParam: (last, pages) => {
      const loaded = pages.reduce((count, { items }) => count + items.length, 0);
      return last.items.length > 0 && loaded < last.total ? loaded : undefined;
    },
    placeholderData: keepPreviousData,
  });
}

export function useInventoryDocument(id: number | null | undefined) {
  return useQuery({
    queryKey: inventoryDocumentKeys.detail(id),
    queryFn: async () => {
      const result = await api.v0.documents({ id: Number(id) }).get();
      const document = readReply(result, FAILED, nullable(readDocument)).payload;
      return document && normalizeInventoryDocument(document);
    },
    enabled: Boolean(id),
    // Edit forms begin from the latest copy.
    refetchOnMount: "always",
  });
}

export const useCreateInventoryDocument = () =>
  useDocumentChange({
    send: async ({ idempotencyKey, ...input }: InventoryDocumentInput & { idempotencyKey?: string }) => {
      const headers = idempotencyKey ? { "idempotency-key": idempotencyKey } : undefined;
      return readReply(await api.v0.documents.post(input, { headers }), FAILED, anything);
    },
    doneText: "سند انبار با موفقیت ایجاد شد",
  });

export const useUpdateInventoryDocument = () =>
  useDocumentChange({
    send: async ({ id, ...input }: InventoryDocumentInput & { id: number }) =>
      readReply(await api.v0.documents({ id }).patch(input), FAILED, anything),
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
  idOf?: (input: Input) => number;
  movesStock?: boolean;
  doneText: string;
};

function useDocumentChange<Input>({ send, idOf, movesStock = false, doneText }: DocumentChange<Input>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: send,
    // After a failure too: the change may be recorded, and its reply lost.
    onSettled: (_reply, _error, input) => {
      const documents: QueryKey[] = [inventoryDocumentKeys.lists()];
      if (idOf) documents.push(inventoryDocumentKeys.detail(idOf(input)));
      if (movesStock) refreshStock(client, documents);
      else {
        for (const queryKey of [attentionKeys.attention(), ...documents])
          void client.invalidateQueries({ queryKey });
      }
    },
    onSuccess: ({ message }) => {
      Toast.show({ type: "success", text1: "موفق", text2: message || doneText });
    },
    onError: (error) => {
      Toast.show({ type: "error", text1: "خطا", text2: error.message });
    },
  });
}
