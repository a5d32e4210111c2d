import type { QueryClient, QueryKey } from "@tanstack/react-query";
import { barcodeLookupCandidates, normalizeScannedCode } from "@/domain/catalog/scanned-code";
import { lookupPOSProductByCode, type ProductLookup } from "@/records/products/sale-catalogue";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";
import { findInCatalogCache } from "./catalogue-search";

/** A code of a product that the sale has listed already needs no request. */
export async function lookupCode(cache: QueryClient, code: string, branchId: number): Promise<ProductLookup> {
  // The last one counts: an earlier search may hold a former price.
  const lists = cache
    .getQueryCache()
    .findAll({ queryKey: posProductKeys.all })
    .sort((a, b) => a.state.dataUpdatedAt - b.state.dataUpdatedAt)
    .map(({ queryKey, state }): [QueryKey, unknown] => [queryKey, state.data]);
  const product = findInCatalogCache(lists, barcodeLookupCandidates(code), branchId);
  return product
    ? { status: "found", product, matchedBy: "barcode" }
    : lookupPOSProductByCode(normalizeScannedCode(code), branchId);
}
