/*
 * Wraps the product crawler's server calls in TanStack Query hooks: a query for the settings, and
 * mutations for search and import. Replies pass through `readReply` with a Persian error message
 * and a reader for the expected shape, and callers get just the useful part of the payload. A
 * search result carries the `externalId` and `sourceUrl` that an import then takes.
 */
import { useMutation, useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { listOrEmpty, nullable, orNull, record, text } from "@/core/http/shape";

/** A product's listing on a marketplace. */
export type CrawlerSearchResult = {
  provider: string;
  externalId: string;
  sourceUrl: string;
  title: string;
  imageUrl?: string | null;
  /** The price as the marketplace displays it. */
  priceText?: string | null;
  score?: number | null;
};

/** The product data that the server has extracted from a listing. */
export type CrawlerProduct = {
  name: string;
  description?: string | null;
  price?: number | null;
  discountPercent?: number | null;
  categoryHints: string[];
  attributes: Record<string, unknown>;
  imageUrls: string[];
  warnings: string[];
};

/**
 * The settings key starts with the entry of `all`, so invalidating `all` reaches the settings too,
 * as TanStack Query matches keys by prefix.
 */
export const productCrawlerKeys = {
  all: ["product-crawler"] as const,
  settings: () => ["product-crawler", "settings"] as const,
};

/**
 * A null from the name or attributes reader becomes an empty text or object, so code that calls
 * `Object.keys(attributes)` needs no null check.
 */
const readProduct = record<CrawlerProduct>({
  name: (name) => orNull(text)(name) ?? "",
  categoryHints: listOrEmpty(text),
  attributes: (attributes) => nullable(record<Record<string, unknown>>())(attributes) ?? {},
  imageUrls: listOrEmpty(text),
  warnings: listOrEmpty(text),
});

export function useProductCrawlerSettings(enabled = true) {
  return useQuery({
    queryKey: productCrawlerKeys.settings(),
    // Passing on the signal lets TanStack Query abort the request when it cancels the query.
    queryFn: async ({ signal }) => {
      const result = await api.v0.settings["product-crawler"].get({ fetch: { signal } });
      const read = record<Record<string, unknown>>();
      return readReply(result, "خطا در دریافت تنظیمات دریافت از فروشگاه", read).payload;
    },
    enabled,
  });
}

type Search = { query: string; provider?: string; limit: number };

export function useProductCrawlerSearch() {
  return useMutation({
    mutationFn: async ({ query, provider = "AUTO", limit }: Search) => {
      const result = await api.v0.products.crawler.search.post({ query, provider, limit });
      const read = record<{ results: CrawlerSearchResult[] }>({ results: listOrEmpty(record()) });
      return readReply(result, "خطا در جستجوی محصولات تامین‌کننده", read).payload.results;
    },
  });
}

type Import = Pick<CrawlerSearchResult, "externalId" | "sourceUrl"> & {
  query?: string;
  provider?: string;
  enableAi: boolean;
};

export function useProductCrawlerImport() {
  return useMutation({
    // The default applies only when `provider` is undefined. The other fields, `enableAi` among
    // them, are sent unchanged.
    mutationFn: async ({ provider = "AUTO", ...wanted }: Import): Promise<CrawlerProduct> => {
      const result = await api.v0.products.crawler.import.post({ provider, ...wanted });
      const read = record<{ product: CrawlerProduct }>({ product: readProduct });
      return readReply(result, "خطا در دریافت اطلاعات محصول", read).payload.product;
    },
  });
}
