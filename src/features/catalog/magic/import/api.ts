import { useMutation, useQuery } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { type ApiResult, api } from "@/core/http/api";
import { failIfRefused } from "@/core/http/read-payload";

/** One listing of a marketplace. */
export type CrawlerSearchResult = {
  provider: string;
  externalId: string;
  sourceUrl: string;
  title: string;
  imageUrl?: string | null;
  /** As the marketplace writes it. */
  priceText?: string | null;
  score?: number | null;
};

/** A listing as the server has read it. */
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

export const productCrawlerKeys = {
  all: ["product-crawler"] as const,
  settings: () => ["product-crawler", "settings"] as const,
};

/** The payload, or the whole reply where there is no envelope around it. */
function getPayloadOrThrow(result: ApiResult<unknown>, fallback: string): Record<string, unknown> {
  const reply = failIfRefused(result, fallback);
  const payload = asRecord(reply?.payload ?? reply);
  if (!payload) throw new Error(fallback);
  return payload;
}

export function useProductCrawlerSettings(enabled = true) {
  return useQuery({
    queryKey: productCrawlerKeys.settings(),
    queryFn: async ({ signal }) =>
      getPayloadOrThrow(
        await api.v0.settings["product-crawler"].get({ fetch: { signal } }),
        "خطا در دریافت تنظیمات دریافت از فروشگاه",
      ),
    enabled,
  });
}

type Search = { query: string; provider?: string; limit: number };

export function useProductCrawlerSearch() {
  return useMutation({
    mutationFn: async ({ query, provider = "AUTO", limit }: Search) => {
      const result = await api.v0.products.crawler.search.post({ query, provider, limit });
      const { results } = getPayloadOrThrow(result, "خطا در جستجوی محصولات تامین‌کننده");
      return Array.isArray(results) ? (results as CrawlerSearchResult[]) : [];
    },
  });
}

type Import = Pick<CrawlerSearchResult, "externalId" | "sourceUrl"> & {
  query?: string;
  provider?: string;
  enableAi: boolean;
};

const IMPORT_FAILED = "خطا در دریافت اطلاعات محصول";

export function useProductCrawlerImport() {
  return useMutation({
    mutationFn: async ({ provider = "AUTO", ...wanted }: Import): Promise<CrawlerProduct> => {
      const result = await api.v0.products.crawler.import.post({ provider, ...wanted });
      const product = asRecord(getPayloadOrThrow(result, IMPORT_FAILED).product) as
        | Partial<CrawlerProduct>
        | undefined;
      if (!product) throw new Error(IMPORT_FAILED);
      const { name = "", categoryHints, attributes, imageUrls, warnings } = product;
      return {
        ...product,
        name,
        categoryHints: categoryHints ?? [],
        attributes: attributes ?? {},
        imageUrls: imageUrls ?? [],
        warnings: warnings ?? [],
      };
    },
  });
}
