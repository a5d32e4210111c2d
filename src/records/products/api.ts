import {
  type InfiniteData,
  infiniteQueryOptions,
  keepPreviousData,
  type QueryClient,
  useInfiniteQuery,
  useQuery,
} from "@tanstack/react-query";
import { useState } from "react";
import { GENERIC_ERROR_MESSAGE } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { amount, anything, count, list, type Read, record, text } from "@/core/http/shape";
import { queryClient } from "@/core/query-client";
import { holdBusiness } from "@/core/session/hold-business";
import type { CatalogMissingField } from "@/domain/catalog/missing-fields";
import {
  defaultVariantOf,
  type NormalizedProduct,
  normalizeProduct,
  type ProductAssetLink,
  type ProductRecord,
  type SaleKind,
} from "@/domain/catalog/product-record";
import { MadeOnce, withEmptied } from "../made-once";
import { recordKeys } from "../record-keys";
import { useRecordChange } from "../use-record-change";
import { posProductKeys } from "./sale-catalogue-keys";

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

/** Replaces "|" with a space, because the server reads it as "or", which is never what a user means by it. */
export function toProductSearchQuery(text: string): { q?: string } {
  const q = text.trim().replaceAll("|", " ");
  return q ? { q } : {};
}

const FETCH_FAILED = "خطا در دریافت محصولات";
const SAVE_FAILED = "ذخیره محصول انجام نشد. دوباره تلاش کنید.";
const CREATED = "محصول با موفقیت ایجاد شد";

const readRecord = record<ProductRecord>({ id: amount, name: text });
const readProduct = (value: unknown) => normalizeProduct(readRecord(value));
const readPage = record<ProductPage>({ items: list(readProduct), total: count });

export async function fetchProductsPage(query: ProductPageQuery, signal?: AbortSignal): Promise<ProductPage> {
  const result = await api.v0.products.page.get({ query, fetch: { signal } });
  return readReply(result, FETCH_FAILED, readPage).payload;
}

export const PRODUCT_PAGE_SIZE = 50;

/** The filters of a product list. They are also part of the list's cache key. */
export type ProductListFilters = Omit<ProductPageQuery, "limit" | "offset">;

const productPages = (filters: ProductListFilters) =>
  infiniteQueryOptions({
    queryKey: productKeys.list({ page: filters }),
    queryFn: ({ pageParam, signal }) =>
      fetchProductsPage({ ...filters, limit: PRODUCT_PAGE_SIZE, offset: pageParam }, signal),
    // Offline, a new search must fail: a paused one would leave the products of the previous search on screen.
    networkMode: "always",
    refetchOnReconnect: true,
    initialPageParam: 0,
    getNextPageParam: (lastPage, pages) => {
      const loaded = pages.reduce((count, page) => count + page.items.length, 0);
      return lastPage.items.length > 0 && loaded < lastPage.total ? loaded : undefined;
    },
  });

/** The products that match the filters, page by page. The previous products stay until the first page has loaded. */
export function useProductPages(filters: ProductListFilters) {
  return useInfiniteQuery({ ...productPages(filters), placeholderData: keepPreviousData });
}

/** Prefetches the first page of products before their list is rendered. */
export function prefetchProducts() {
  void queryClient.prefetchInfiniteQuery(productPages({}));
}

export async function fetchProduct(id: number, signal?: AbortSignal): Promise<NormalizedProduct> {
  const result = await api.v0.products({ id }).get({ fetch: { signal } });
  return readReply(result, GENERIC_ERROR_MESSAGE, readProduct).payload;
}

/**
 * Fetches a saved product and puts it into the cached lists; a new product goes to the top of the unfiltered list. The
 * lists themselves are refetched in the background, because that takes half a minute if the user has scrolled far.
 */
export async function showSavedProduct(client: QueryClient, id: number, isNew = false) {
  void client.invalidateQueries({ queryKey: posProductKeys.all });
  const changeItems =
    (change: (items: NormalizedProduct[], page: number) => NormalizedProduct[]) =>
    (list: InfiniteData<ProductPage, number> | undefined) =>
      list && {
        ...list,
        pages: list.pages.map((page, index) => ({ ...page, items: change(page.items, index) })),
      };
  const business = holdBusiness();
  try {
    const product = await fetchProduct(id);
    business.assertSame();
    client.setQueryData(productKeys.detail(id), product);
    client.setQueriesData(
      { queryKey: productKeys.lists() },
      changeItems((items) => items.map((one) => (one.id === id ? product : one))),
    );
    if (isNew) {
      client.setQueryData(
        productPages({}).queryKey,
        changeItems((items, page) => (page === 0 ? [product, ...items] : items)),
      );
    }
  } finally {
    void client.invalidateQueries({ queryKey: productKeys.lists() });
  }
}

/** Always refetches the product when a screen opens. Until it has loaded, the cached copy is returned. */
export function useProduct(id: number | null | undefined) {
  return useQuery({
    queryKey: productKeys.detail(id),
    queryFn: ({ signal }) => (id ? fetchProduct(id, signal) : null),
    staleTime: 0,
    refetchOnMount: "always",
  });
}

export type ProductPriceInput = {
  productId: number;
  price: number;
  discountPercent?: number | null;
  currencyId: number;
};

const keysOfProduct = ({ productId }: ProductPriceInput) => [productKeys.detail(productId)];

type ProductImageInput = Omit<ProductAssetLink, "asset">;

/** The caller decides which fields are sent. */
export type ProductInput = { imageAssets?: ProductImageInput[]; [field: string]: unknown };

export function useSetProductPrice() {
  return useRecordChange({
    send: async ({ productId, ...price }: ProductPriceInput) =>
      saved(await api.v0.products({ productId }).price.post(price)),
    changedKeys: keysOfProduct,
  });
}

/** Replaces the product's price in this currency if it has one, else adds the price. */
export function useUpsertProductPrice() {
  return useRecordChange({
    send: async ({ productId, ...price }: ProductPriceInput) =>
      saved(await api.v0.products({ productId }).price.put(price)),
    changedKeys: keysOfProduct,
  });
}

type NewProduct = { name: string; barcode?: string | null };

/** Finds products that an earlier attempt with this input may have created. */
export async function findProductsAlike({ name, barcode }: NewProduct): Promise<NormalizedProduct[]> {
  const query = { ...toProductSearchQuery(name), limit: PRODUCT_PAGE_SIZE, offset: 0 };
  const { items } = await fetchProductsPage(query);
  return items.filter((product) => product.name === name && product.barcode === (barcode ?? null));
}

const createProduct = async <Payload>(input: ProductInput, read: Read<Payload>) =>
  readReply(await api.v0.products.post(withCleanImageTitles(input)), SAVE_FAILED, read);
const updateProduct = async ({ id, ...input }: ProductInput & { id: number }) =>
  saved(await api.v0.products({ id }).patch(withCleanImageTitles(input)));

/**
 * `read` extracts what the caller needs from the reply. If the reply is lost, the caller must check whether the product
 * was created before trying again. After the last step of the save, the caller must call `showSavedProduct`.
 */
export function useCreateProduct<Payload = unknown>(read: Read<Payload> = anything as Read<Payload>) {
  return useRecordChange<ProductInput, Payload>({
    send: (input) => createProduct(input, read),
    changedKeys: () => [],
    doneText: CREATED,
  });
}

/** Can be retried after a lost reply: it then updates and returns the product that was already created. */
export function useCreateProductOnce() {
  const [once] = useState(
    () =>
      new MadeOnce({
        find: findProductsAlike,
        send: (input: ProductInput & NewProduct) => createProduct(input, anything),
        change: async (made, input, sent) => {
          const { enrichWithAi: _onlyWhenNew, barcode, ...fields } = withEmptied(input, sent);
          const reply = await updateProduct({ id: made.id, ...fields });
          const own = defaultVariantOf(made);
          if (own && (barcode || null) !== made.barcode) {
            const codes = { barcode: barcode || undefined, primaryBarcode: barcode ?? "" };
            saved(await api.v0.products.variants({ variantId: own.id }).patch(codes));
          }
          return { ...reply, payload: made };
        },
      }),
  );
  return useRecordChange({
    send: (input: ProductInput & NewProduct) => once.make(input),
    // Used while filling in a document, when the user must not wait for product lists to be refetched.
    changedKeys: () => [],
    doneText: CREATED,
  });
}

/** Shows no success toast, because the update is only one step of saving a product. */
export function useUpdateProduct() {
  return useRecordChange({
    send: updateProduct,
    changedKeys: ({ id }) => [productKeys.detail(id)],
  });
}

export function useDeleteProduct() {
  return useRecordChange({
    send: async (id: number) =>
      readReply(await api.v0.products({ id }).delete(), GENERIC_ERROR_MESSAGE, anything),
    changedKeys: () => [productKeys.lists()],
    doneText: "محصول با موفقیت حذف شد",
  });
}

const saved = (result: ApiResult<unknown>) => readReply(result, SAVE_FAILED, anything);

function withCleanImageTitles(input: ProductInput): ProductInput {
  if (!input.imageAssets) return input;
  const imageAssets = input.imageAssets.map(({ imageTitle, ...image }) => {
    const title = typeof imageTitle === "string" ? imageTitle.trim() : "";
    return title ? { ...image, imageTitle: title } : image;
  });
  return { ...input, imageAssets };
}
