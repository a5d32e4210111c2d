import type { QueryClient } from "@tanstack/react-query";
import { barcodeLookupCandidates } from "@/domain/catalog/scanned-code";
import { lookupPOSProductByCode, type ProductLookup } from "@/records/products/sale-catalogue";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";
import { findInCatalogCache } from "./catalogue-search";

/** A code of a product that the sale has listed already needs no request. */
export async function lookupCode(cache: QueryClient, code: string, branchId: number): Promise<ProductLookup> {
  const lists = cache.getQueriesData({ queryKey: posProductKeys.all });
  const product = findInCatalogCache(lists, barcodeLookupCandidates(code), branchId);
  return product
    ? { status: "found", product, matchedBy: "barcode" }
    : lookupPOSProductByCode(code, branchId);
}
