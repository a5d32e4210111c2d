import type { QueryKey } from "@tanstack/react-query";
import type { SaleCatalogueFilters, SaleProduct } from "@/records/products/sale-catalogue";

/** The cached product lists of the sale catalogue, each with its query key. */
export type CachedLists = readonly [QueryKey, unknown][];

/** Like searching `productBarcodes`, but without creating an array for each of thousands of products. */
const carries = ({ primaryBarcode, systemBarcode, aliasBarcodes }: SaleProduct, code: string) =>
  primaryBarcode?.trim() === code ||
  systemBarcode?.trim() === code ||
  aliasBarcodes?.some((alias) => alias?.trim() === code) === true;

/**
 * Returns the branch's cached product with this barcode. Returns null if there is none or more than one, so that the
 * caller asks the service. `candidates` are the forms in which the barcode may be stored.
 */
export function findInCatalogCache(
  lists: CachedLists,
  candidates: readonly string[],
  branchId: number,
): SaleProduct | null {
  const searched = lists.flatMap(([key, products]) => {
    const filters = key[1] as SaleCatalogueFilters | undefined;
    const isOnSale = filters?.branchId === branchId && filters.active !== false;
    return isOnSale && Array.isArray(products) ? [products as SaleProduct[]] : [];
  });
  for (const candidate of candidates) {
    const carriers = searched.flatMap((products) =>
      products.filter((product) => carries(product, candidate)),
    );
    const found = new Map(carriers.map((product) => [product.id, product]));
    if (found.size > 0) return found.size === 1 ? carriers[carriers.length - 1] : null;
  }
  return null;
}
