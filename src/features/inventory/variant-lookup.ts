import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { normalizeScannedCode } from "@/domain/catalog/scanned-code";
import { inventoryDocumentKeys } from "./query-keys";
import { branchQuery, readVariants, type VariantSearchHit } from "./variant-search";

/** Finds the active variants that have one of these codes. Partial matches do not count. */
export async function findVariantsByCode(
  codes: readonly string[],
  branchId: number | null,
  limit = 8,
): Promise<VariantSearchHit[]> {
  const query = {
    query: codes.join(","),
    mode: "exact",
    limit: String(limit),
    activeOnly: "true",
    branchId: branchQuery(branchId),
  };
  return readVariants(await api.v0.products.variants.search.get({ query }));
}

const keyOf = (code: string | null | undefined) => normalizeScannedCode(code).toLowerCase();

export function variantWithCode(hits: readonly VariantSearchHit[], codes: readonly string[]) {
  const wanted = new Set(codes.map((code) => code.toLowerCase()));
  const match = hits.find(({ barcode, sku, aliasBarcodes = [] }) =>
    [barcode, sku, ...aliasBarcodes].some((code) => wanted.has(keyOf(code))),
  );
  // For a product with a manufacturer's barcode, the hit does not contain the code that the shop has printed itself. So
  // a single hit is taken as the match, except for a code with a comma: the service has searched for its parts.
  const isWhole = !codes.some((code) => code.includes(","));
  return match ?? (hits.length === 1 && isWhole ? hits[0] : undefined);
}

type Coded = { sku?: string | null; barcode?: string | null } | null | undefined;

/**
 * Returns the attributes of variants, such as "سفید، M", by variant id. For records that contain only the name and code
 * of their products. An attribute text is missing until it has loaded, and if loading fails.
 */
export function useVariantAttributes(variants: readonly Coded[]): Record<number, string | undefined> {
  const codes = [...new Set(variants.flatMap((variant) => variant?.sku || variant?.barcode || []))];
  const { data = {} } = useQuery({
    queryKey: [...inventoryDocumentKeys.variantSearches(), codes],
    queryFn: async () => {
      // All sizes of a product may share one code, so there may be more hits than codes.
      const hits = await findVariantsByCode(codes, null, Math.max(50, codes.length + 8));
      return Object.fromEntries(
        hits.map(({ id, attributes }) => [id, attributes?.map(({ value }) => value).join("، ")]),
      );
    },
    enabled: codes.length > 0,
    placeholderData: keepPreviousData,
  });
  return data;
}

/** Finds a variant by its code or, without one, its name, because the search does not accept ids. */
export async function findVariantById(
  { id, code, name }: { id: number; code: string; name: string },
  branchId: number | null,
): Promise<VariantSearchHit | undefined> {
  const query = {
    query: code || name,
    limit: "50",
    activeOnly: "true",
    branchId: branchQuery(branchId),
  };
  const hits = readVariants(await api.v0.products.variants.search.get({ query }));
  return hits.find((hit) => hit.id === id);
}
