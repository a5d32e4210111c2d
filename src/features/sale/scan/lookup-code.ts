import type { QueryClient, QueryKey } from "@tanstack/react-query";
import { barcodeLookupCandidates, normalizeScannedCode } from "@/domain/catalog/scanned-code";
import { lookupPOSProductByCode, type ProductLookup } from "@/records/products/sale-catalogue";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";
import { findInCatalogCache } from "./catalogue-search";

/** Finds a product by its code. Sends no request if exactly one of the branch's cached products has this barcode. */
export async function lookupCode(cache: QueryClient, code: string, branchId: number): Promise<ProductLookup> {
  // The newest list comes last, because the last match is used, and older lists may have outdated prices.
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
