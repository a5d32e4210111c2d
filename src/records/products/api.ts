import { infiniteQueryOptions, keepPreviousData, useInfiniteQuery, useQuery } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import { failIfRefused, readPayload } from "@/core/http/read-payload";
import { queryClient } from "@/core/query-client";
import type { CatalogMissingField } from "@/domain/catalog/missing-fields";
import {
  type NormalizedProduct,
  normalizeProduct,
  type ProductAssetLink,
  type ProductRecord,
  type SaleKind,
} from "@/domain/catalog/product-record";
import { recordKeys } from "../record-keys";
import { useRecordChange } from "../use-record-change";
import { parseApiError } from "./api-error";
import { assertProductSaveSuccess } from "./save-success";

export const productKeys = {
  ...recordKeys("products"),
  magicLookup: (businessId: string | null, identityKey: string | null, productId?: number | null) =>
    ["products", "magic-lookup", businessId, productId ?? null, identityKey] as const,
};

/** Only the filters that are set are sent. */
export type ProductPageQuery = {
  q?: string;
  missing?: CatalogMissingField;
  status?: "active" | "inactive";
  saleKinds?: SaleKind;
  categoryIds?: string;
  unitIds?: string;
  limit: number;
  offset: number;
};

export type ProductPage = { items: NormalizedProduct[]; total: number };

/** The server reads "|" as "or", which nobody means who types it. */
export function toProductSearchQuery(text: string): { q?: string } {
  const q = text.trim().replaceAll("|", " ");
  return q ? { q } : {};
}

const FETCH_FAILED = "خطا در دریافت محصولات";

export async function fetchProductsPage(query: ProductPageQuery, signal?: AbortSignal): Promise<ProductPage> {
  const result = await api.v0.products.page.get({ query, fetch: { signal } });
  const page = readPayload(result, FETCH_FAILED) as { items?: ProductRecord[]; total?: number } | null;
  if (!page) throw new Error(FETCH_FAILED);
  return { items: (page.items ?? []).map(normalizeProduct), total: page.total ?? 0 };
}

export const PRODUCT_PAGE_SIZE = 50;

/** The members that are set, in this order, are also the list's key in the cache. */
export type ProductListFilters = Omit<ProductPageQuery, "limit" | "offset">;

const productPages = (filters: ProductListFilters) =>
  infiniteQueryOptions({
    queryKey: productKeys.list({ page: filters }),
    queryFn: ({ pageParam, signal }) =>
      fetchProductsPage({ ...filters, limit: PRODUCT_PAGE_SIZE, offset: pageParam }, signal),
    // Without a connection a new search must fail: it would wait under the products of the last one.
    networkMode: "always",
    refetchOnReconnect: true,
    initialPageParam: 0,
    getNextPageParam: (lastPage, pages) => {
      const loaded = pages.reduce((count, page) => count + page.items.length, 0);
      return lastPage.items.length > 0 && loaded < lastPage.total ? loaded : undefined;
    },
  });

/** The products that pass the filters, page by page. Those of the last filters stay until the first page is here. */
export function useProductPages(filters: ProductListFilters) {
  return useInfiniteQuery({ ...productPages(filters), placeholderData: keepPreviousData });
}

/** Asks for the first products before there is a list to draw them in. */
export function readProductsAhead() {
  void queryClient.prefetchInfiniteQuery(productPages({}));
}

/** Product screens begin from the server's latest copy, and show the cached one until it has come. */
export function useProduct(id: number | null | undefined) {
  return useQuery({
    queryKey: productKeys.detail(id),
    queryFn: async ({ signal }) => {
      if (!id) return null;
      const result = await api.v0.products({ id }).get({ fetch: { signal } });
      return readProduct(failIfRefused(result, parseApiError(result.error)));
    },
    staleTime: 0,
    refetchOnMount: "always",
  });
}

function readProduct(reply: Record<string, unknown> | undefined): NormalizedProduct | null {
  const product = asRecord(reply && "payload" in reply ? reply.payload : reply);
  return product && "id" in product && "name" in product ? normalizeProduct(product as ProductRecord) : null;
}

export type ProductPriceInput = {
  productId: number;
  price: number;
  discountPercent?: number | null;
  currencyId: number;
};

type ProductImageInput = Omit<ProductAssetLink, "asset">;

/** The product form decides which fields a save names. */
export type ProductInput = { imageAssets?: ProductImageInput[]; [field: string]: unknown };

export function useSetProductPrice() {
  return useProductChange<ProductPriceInput>({
    send: ({ productId, ...price }) => api.v0.products({ productId }).price.post(price),
    productId: ({ productId }) => productId,
  });
}

/** Replaces the product's price in the currency, where it has one. */
export function useUpsertProductPrice() {
  return useProductChange<ProductPriceInput>({
    send: ({ productId, ...price }) => saved(api.v0.products({ productId }).price.put(price)),
    productId: ({ productId }) => productId,
  });
}

export function useCreateProduct() {
  return useProductChange<ProductInput>({
    send: (input) => saved(api.v0.products.post(withCleanImageTitles(input))),
    doneText: "محصول با موفقیت ایجاد شد",
  });
}

export function useUpdateProduct() {
  return useProductChange<ProductInput & { id: number }>({
    send: ({ id, ...input }) => saved(api.v0.products({ id }).patch(withCleanImageTitles(input))),
    productId: ({ id }) => id,
    doneText: "محصول با موفقیت ویرایش شد",
  });
}

export function useDeleteProduct() {
  return useProductChange<number>({
    send: (id) => api.v0.products({ id }).delete(),
    doneText: "محصول با موفقیت حذف شد",
  });
}

function useProductChange<Input>({
  productId,
  ...change
}: {
  send: (input: Input) => Promise<ApiResult<unknown>>;
  /** Whose detail the change made old. */
  productId?: (input: Input) => number;
  doneText?: string;
}) {
  return useRecordChange<Input>({
    ...change,
    parseApiError,
    changedKeys: (input) =>
      productId ? [productKeys.lists(), productKeys.detail(productId(input))] : [productKeys.lists()],
  });
}

async function saved(request: Promise<ApiResult<unknown>>): Promise<ApiResult<unknown>> {
  const result = await request;
  assertProductSaveSuccess(result.data);
  return result;
}

function withCleanImageTitles(input: ProductInput): ProductInput {
  if (!input.imageAssets) return input;
  const imageAssets = input.imageAssets.map(({ imageTitle, ...image }) => {
    const title = typeof imageTitle === "string" ? imageTitle.trim() : "";
    return title ? { ...image, imageTitle: title } : image;
  });
  return { ...input, imageAssets };
}
