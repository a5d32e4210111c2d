import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { amount, list, record } from "@/core/http/shape";
import { inventoryDocumentKeys } from "./query-keys";

type Amount = number | string;

/** A product variant, as returned by the variant search. */
export type VariantSearchHit = {
  id: number;
  sku?: string | null;
  barcode?: string | null;
  aliasBarcodes?: string[];
  attributes?: { key: string; value: string }[];
  product: { id: number; name: string; assets?: { type: string; url: string }[] };
  assets?: { type: string; url: string }[];
  inventory?: { branchId: number; quantity: Amount }[];
  infiniteInventory?: boolean;
  prices?: { price: Amount; discountPercent?: Amount | null; currency?: { code: string } | null }[];
};

type VariantSearch = {
  query: string;
  branchId?: number | null;
  limit?: number;
  enabled?: boolean;
  /** Whether an empty query returns the newest products. By default, it sends no request. */
  listNewestWhenEmpty?: boolean;
};

/** Returns the branch id as a query parameter, or undefined if no branch is chosen (no id above 0). */
export const branchQuery = (branchId: number | null | undefined) =>
  branchId && branchId > 0 ? String(branchId) : undefined;

const readHits = list(
  record<VariantSearchHit>({ id: amount, product: record<VariantSearchHit["product"]>({ id: amount }) }),
);

/** Some versions of the service send a page object, with the list in `items`, instead of the list itself. */
export const readVariants = (result: ApiResult<unknown>): VariantSearchHit[] =>
  readReply(result, "خطای نامشخص", (payload) =>
    readHits(Array.isArray(payload) ? payload : asRecord(payload)?.items),
  ).payload;

export function useSearchProductVariants({
  query: text,
  branchId,
  limit = 20,
  enabled = true,
  listNewestWhenEmpty = false,
}: VariantSearch) {
  const query = text.trim();
  return useQuery({
    queryKey: inventoryDocumentKeys.variantSearch(query, branchId, limit),
    queryFn: async ({ signal }) =>
      readVariants(
        await api.v0.products.variants.search.get({
          query: {
            query,
            sort: query ? undefined : "newest",
            limit: String(limit),
            activeOnly: "true",
            branchId: branchQuery(branchId),
          },
          fetch: { signal },
        }),
      ),
    enabled: enabled && (query !== "" || listNewestWhenEmpty),
    retry: false,
    // The hits contain the stock, which changes with every sale.
    staleTime: 0,
    placeholderData: keepPreviousData,
  });
}
