import {
  keepPreviousData,
  useInfiniteQuery,
  useMutation,
  useQuery,
  useQueryClient,
} from "@tanstack/react-query";
import { type ApiResult, api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { amount, record, rows } from "@/core/http/shape";
import type { StockDocumentBody } from "@/domain/inventory/stock-document";
import type { StockDocumentStatus, StockDocumentType } from "@/domain/inventory/stock-labels";
import { Toast } from "@/ui/toast";
import { stockDocumentKeys } from "../query-keys";
import { refreshStock } from "../refresh-stock";
import { type CountRequest, issueCount, openCount } from "./count";
import { readIssued, readStockDocument, type StockDocument, type StockDocumentSummary } from "./records";

export type StockDocumentFilters = {
  types?: StockDocumentType[];
  statuses?: StockDocumentStatus[];
  number?: number;
};

type StockDocumentListPage = { rows: StockDocumentSummary[]; total: number };

const readPage = record<StockDocumentListPage>({ rows: rows(), total: amount });

const PAGE_SIZE = 30;
const FAILED = "خطای نامشخص";

/** Loads the documents that match the filters, newest first. Keeps the previous list while a new one loads. */
export function useStockDocumentPages(filters: StockDocumentFilters) {
  return useInfiniteQuery({
    queryKey: stockDocumentKeys.list(filters),
    queryFn: async ({ pageParam, signal }) => {
      const query = {
        types: filters.types?.join(",") || undefined,
        statuses: filters.statuses?.join(",") || undefined,
        number: filters.number ? String(filters.number) : undefined,
        page: String(pageParam),
        pageSize: String(PAGE_SIZE),
      };
      const result = await api.v0.stock.documents.get({ query, fetch: { signal } });
      return { ...readReply(result, FAILED, readPage).payload, page: pageParam };
    },
    initialPageParam: 1,
    getNextPageParam: (last, pages) => {
      const loaded = pages.reduce((count, { rows }) => count + rows.length, 0);
      return last.rows.length > 0 && loaded < last.total ? last.page + 1 : undefined;
    },
    placeholderData: keepPreviousData,
  });
}

const fetchStockDocument = async (id: string) =>
  readReply(await api.v0.stock.documents({ id }).get(), FAILED, readStockDocument).payload;

export function useStockDocument(id: string | null | undefined) {
  return useQuery({
    queryKey: stockDocumentKeys.detail(id ?? ""),
    queryFn: () => fetchStockDocument(id ?? ""),
    enabled: Boolean(id),
  });
}

/** Returns null if the document does not exist or could not be loaded. */
export const findStockDocument = (id: string): Promise<StockDocument | null> =>
  fetchStockDocument(id).catch(() => null);

export type IssuedDocument = { document: Pick<StockDocument, "id">; message: string };

export const useIssueStockDocument = () =>
  useStockChange(
    (document: StockDocumentBody) => issued(document.id, api.v0.stock.documents.post({ document })),
    {
      title: "ثبت شد",
      text: "سند انبار ثبت شد.",
      failedTitle: "سند ثبت نشد",
    },
  );

export const useIssueStockCount = () =>
  useStockChange((request: CountRequest) => issueCount(request), {
    title: "ثبت شد",
    text: "انبارگردانی ثبت شد.",
    failedTitle: "انبارگردانی ثبت نشد",
  });

export const useCancelStockDocument = () =>
  useStockChange(
    ({ id, reason = null }: { id: string; reason?: string | null }) =>
      issued(id, api.v0.stock.documents({ id }).cancel.post({ reason })),
    { title: "ابطال شد", text: "سند انبار ابطال شد.", failedTitle: "سند ابطال نشد" },
  );

/** Starts the count on the service, which records the system's stock at that moment. */
export const useStartStockCount = () =>
  useMutation({ mutationFn: ({ plan, newId }: CountRequest) => openCount(plan, newId) });

async function issued(id: string, request: Promise<ApiResult<unknown>>): Promise<IssuedDocument> {
  const { payload, message } = readReply(await request, FAILED, readIssued(id));
  return { ...payload, message };
}

type ChangeWords = { title: string; text: string; failedTitle: string };

function useStockChange<Input>(send: (input: Input) => Promise<IssuedDocument>, words: ChangeWords) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: send,
    // Refetch even after a failure, because the document may have been saved although the reply was lost.
    onSettled: () => refreshStock(client, [stockDocumentKeys.all]),
    onSuccess: ({ message }) => {
      Toast.show({ type: "success", text1: words.title, text2: message || words.text });
    },
    onError: (error) => {
      Toast.show({ type: "error", text1: words.failedTitle, text2: error.message });
    },
  });
}
