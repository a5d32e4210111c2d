import { api } from "@/core/http/api";
import { normalizeScannedCode } from "@/domain/catalog/scanned-code";
import { branchQuery, readVariants, type VariantSearchHit } from "./variant-search";

/** The active variants that carry one of the codes exactly. */
export async function findVariantsByCode(
  codes: readonly string[],
  branchId: number | null,
): Promise<VariantSearchHit[]> {
  const query = {
    query: codes.join(","),
    mode: "exact",
    limit: "8",
    activeOnly: "true",
    branchId: branchQuery(branchId),
  };
  return readVariants(await api.v0.products.variants.search.get({ query }));
}

const keyOf = (code: string | null | undefined) => normalizeScannedCode(code).toLowerCase();

export function variantWithCode(hits: readonly VariantSearchHit[], codes: readonly string[]) {
  const wanted = new Set(codes.map((code) => code.toLowerCase()));
  return hits.find(({ barcode, sku, aliasBarcodes = [] }) =>
    [barcode, sku, ...aliasBarcodes].some((code) => wanted.has(keyOf(code))),
  );
}

/** A variant that was made a moment ago, as the search knows it. */
export async function findNewVariant(
  { barcode, name, variantId }: { barcode: string; name: string; variantId: number },
  branchId: number | null,
): Promise<VariantSearchHit | undefined> {
  const query = {
    query: barcode || name,
    limit: "50",
    activeOnly: "true",
    branchId: branchQuery(branchId),
  };
  const hits = readVariants(await api.v0.products.variants.search.get({ query }));
  return hits.find(({ id }) => id === variantId);
}
