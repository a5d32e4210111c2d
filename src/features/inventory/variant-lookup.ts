import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { normalizeScannedCode } from "@/domain/catalog/scanned-code";
import { inventoryDocumentKeys } from "./query-keys";
import { branchQuery, readVariants, type VariantSearchHit } from "./variant-search";

/** The active variants that carry one of the codes exactly. */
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
  // A hit does not name the code that the shop has printed itself, once the goods have their maker's too. A code with a
  // comma was looked for in pieces.
  const isWhole = !codes.some((code) => code.includes(","));
  return match ?? (hits.length === 1 && isWhole ? hits[0] : undefined);
}

type Coded = { sku?: string | null; barcode?: string | null } | null | undefined;

/**
 * "سفید، M" by the id of the variant, for records that know their goods only by name and code. Those stand alone until
 * there is an answer, and without one.
 */
export function useVariantAttributes(variants: readonly Coded[]): Record<number, string | undefined> {
  const codes = [...new Set(variants.flatMap((variant) => variant?.sku || variant?.barcode || []))];
  const { data = {} } = useQuery({
    queryKey: [...inventoryDocumentKeys.variantSearches(), codes],
    queryFn: async () => {
      // All sizes may share one code.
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

/** One variant as the search knows it, which takes no ids and is asked for the code or the name. */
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
