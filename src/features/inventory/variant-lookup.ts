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
  // The search also finds a variant by the barcode that the shop has printed itself, but the hit contains only the
  // manufacturer's barcode if there is one. So a single hit counts as the match even if none of its codes is equal.
  // This does not apply to a code with a comma, because the service splits it and searches for the parts.
  const isWhole = !codes.some((code) => code.includes(","));
  return match ?? (hits.length === 1 && isWhole ? hits[0] : undefined);
}

type Coded = { sku?: string | null; barcode?: string | null } | null | undefined;

/**
 * Looks up the attributes of variants, such as "سفید، M", for records that do not contain them, such as orders. Returns
 * them by variant id. A variant is missing if it has no code, is inactive, or its attributes have not loaded.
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
