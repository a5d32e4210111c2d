import {
  keepPreviousData,
  type QueryKey,
  useInfiniteQuery,
  useMutation,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { asRecord, getUserFacingErrorMessage } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import { attentionKeys } from "@/core/http/query-keys";
import type { InventoryDocumentStatus, InventoryDocumentType } from "@/domain/inventory/document-labels";
import { Toast } from "@/ui/toast";
import { inventoryDocumentKeys } from "../query-keys";
import { refreshStock } from "../refresh-stock";
import {
  type InventoryDocument,
  type InventoryDocumentInput,
  type InventoryDocumentSummary,
  normalizeInventoryDocument,
} from "./records";
import { extractPayload, parseApiError, refusalMessage } from "./reply";

export type InventoryDocumentFilters = {
  type?: InventoryDocumentType;
  status?: InventoryDocumentStatus;
  search?: string;
};

type InventoryDocumentListPage = { items: InventoryDocumentSummary[]; total: number };

const PAGE_SIZE = 50;

/** The documents that pass the filters. Those of the last filters stay until the new ones are here. */
export function useInventoryDocumentPages({ search, ...filters }: InventoryDocumentFilters) {
  const wanted = { ...filters, q: search?.trim() || undefined };
  return useInfiniteQuery({
    queryKey: [...inventoryDocumentKeys.list(wanted), "summary-pages"],
    queryFn: async ({ pageParam: offset, signal }) => {
      const query = { ...wanted, limit: PAGE_SIZE, offset };
      const reply = accepted(await api.v0.documents.page.get({ query, fetch: { signal } }));
      const page = extractPayload(reply) as InventoryDocumentListPage | null;
      if (!Array.isArray(page?.items)) throw new Error("فهرست اسناد دریافت نشد");
      return page;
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
      const reply = accepted(await api.v0.documents({ id: Number(id) }).get());
      const document = extractPayload(reply) as InventoryDocument | null;
      return document ? normalizeInventoryDocument(document) : null;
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
      return accepted(await api.v0.documents.post(input, { headers }));
    },
    doneText: "سند انبار با موفقیت ایجاد شد",
  });

export const useUpdateInventoryDocument = () =>
  useDocumentChange({
    send: async ({ id, ...input }: InventoryDocumentInput & { id: number }) =>
      accepted(await api.v0.documents({ id }).patch(input)),
    idOf: ({ id }) => id,
    doneText: "پیش‌نویس سند با موفقیت ویرایش شد",
  });

export const useConfirmInventoryDocument = () =>
  useDocumentChange({
    send: async (id: number) => accepted(await api.v0.documents({ id }).confirm.post()),
    idOf: (id) => id,
    movesStock: true,
    doneText: "سند انبار با موفقیت تایید شد",
  });

/** The reply's body; a refusal is thrown under whatever status it came. */
function accepted(result: ApiResult<unknown>): unknown {
  if (result.error) throw new Error(parseApiError(result.error));
  const refusal = refusalMessage(result.data);
  if (refusal) throw new Error(refusal);
  return result.data;
}

type DocumentChange<Input> = {
  send: (input: Input) => Promise<unknown>;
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
    onSuccess: (reply) => {
      const body = asRecord(reply);
      const text = body && "message" in body ? String(body.message) : doneText;
      Toast.show({ type: "success", text1: "موفق", text2: text });
    },
    onError: (error) => {
      Toast.show({ type: "error", text1: "خطا", text2: getUserFacingErrorMessage(error) });
    },
  });
}
