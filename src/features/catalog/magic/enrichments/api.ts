/*
 * Reads the server's proposals for completing products, as a list or one at a time, and sends the
 * user's answer back. Queries are cached per business and wait until one is known. Applying or
 * dismissing a proposal marks the cached proposals and the attention tasks as stale, and applying
 * also refreshes the product when the reply names it. A failed answer goes to `showFailure`.
 */
import { type QueryKey, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { attentionKeys } from "@/core/http/query-keys";
import { readReply } from "@/core/http/reply";
import { anything, listOrEmpty, record, text } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { useBusinessId } from "@/core/session/business-store";
import { showSavedProduct } from "@/records/products/api";
import { showFailure } from "@/ui/toast";
import { productSpecKeys } from "../../product-form/specs-api";
import type { ProductMagicWebSource } from "../source-blocks";

/** One value that the server proposes. The app only sends its `id` back; the server knows which field to change. */
export type ProductEnrichmentChange = {
  id: string | number;
  group: string;
  label: string;
  currentLabel: string;
  proposedLabel: string;
};

/** A product that was created with only a few details, and what the server has found out about it by itself. */
export type ProductEnrichment = {
  /**
   * The review page uses this as a key for its notice when no rows are left, and has a general
   * text for values it does not know.
   */
  status: string;
  productName: string;
  barcode?: string | null;
  images: { url: string; thumbnailUrl: string | null }[];
  webSources: ProductMagicWebSource[];
  /** The changes that can still be applied. */
  rows?: ProductEnrichmentChange[];
};

export type ProductEnrichmentListItem = {
  id: number;
  productName: string;
  proposedName?: string | null;
  imageUrl?: string | null;
  fieldLabels: string[];
};

type EnrichmentList = { items?: ProductEnrichmentListItem[]; total?: number };

/**
 * Both keys below begin with the same word as `all`. TanStack Query matches by prefix, so
 * invalidating `all` reaches the list and each detail, for every business.
 */
export const productEnrichmentKeys = {
  all: ["product-enrichments"] as const,
  // The business is part of the key, so switching business does not show the proposals of the
  // previous one.
  list: (businessId: string | null) => ["product-enrichments", "list", businessId] as const,
  detail: (businessId: string | null, id: number) =>
    ["product-enrichments", "detail", businessId, id] as const,
};

const readList = record<EnrichmentList>({
  items: listOrEmpty(record<ProductEnrichmentListItem>({ fieldLabels: listOrEmpty(text) })),
});
const readOne = record<ProductEnrichment>({
  images: listOrEmpty(record()),
  webSources: listOrEmpty(record()),
  rows: listOrEmpty(record()),
});

/**
 * Opening the list again within 30 seconds uses the cache. A single proposal has no such time and
 * is fetched again when its screen opens.
 */
const LIST_STALE_MS = 30_000;
const requests = api.v0["product-enrichments"];

export function useProductEnrichments() {
  const businessId = useBusinessId();
  return useQuery({
    queryKey: productEnrichmentKeys.list(businessId),
    // Passing the signal on lets TanStack Query abort the request once nothing uses the result.
    queryFn: async ({ signal }) => {
      const result = await requests.get({ fetch: { signal } });
      return readReply(result, "دریافت پیشنهادهای تکمیل کالا انجام نشد", readList).payload;
    },
    enabled: businessId !== null,
    staleTime: LIST_STALE_MS,
  });
}

export function useProductEnrichment(id: number | null) {
  const businessId = useBusinessId();
  // 0 only fills the key when there is no id; `enabled` keeps the query from starting by itself
  // for null or 0.
  return useQuery({
    queryKey: productEnrichmentKeys.detail(businessId, id ?? 0),
    queryFn: async ({ signal }) => {
      const result = await requests({ id: id ?? 0 }).get({ fetch: { signal } });
      return readReply(result, "دریافت پیشنهاد تکمیل کالا انجام نشد", readOne).payload;
    },
    enabled: businessId !== null && id !== null && id > 0,
    staleTime: 0,
  });
}

/** Query keys that are stale once a proposal is applied or dismissed: all proposals and the home screen's tasks. */
const ANSWERED: QueryKey[] = [productEnrichmentKeys.all, attentionKeys.attention()];

/**
 * Without a `productId` there is no product to refresh, and only the proposals and tasks are
 * invalidated.
 */
type Applied = { applied: unknown[]; productId?: number };
const readApplied = record<Applied>();

export function useApplyProductEnrichment() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async ({ id, changeIds }: { id: number; changeIds: ProductEnrichmentChange["id"][] }) =>
      readReply(
        await requests({ id }).apply.post({ changeIds }),
        "اعمال تغییرات روی کالا انجام نشد",
        readApplied,
      ).payload,
    onSuccess: ({ productId }) => {
      const changed = productId ? [...ANSWERED, productSpecKeys.all] : ANSWERED;
      // Returned because TanStack Query waits for a promise from `onSuccess` before it ends the
      // mutation.
      return refreshed([
        ...changed.map((queryKey) => client.invalidateQueries({ queryKey })),
        ...(productId ? [showSavedProduct(client, productId)] : []),
      ]);
    },
    onError: showFailure,
  });
}

export function useDismissProductEnrichment() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (id: number) =>
      readReply(await requests({ id }).dismiss.post(), "کنار گذاشتن پیشنهاد انجام نشد", anything),
    // Dismissing leaves the product as it was, so its details and specs stay cached.
    onSuccess: () => refreshed(ANSWERED.map((queryKey) => client.invalidateQueries({ queryKey }))),
    onError: showFailure,
  });
}
