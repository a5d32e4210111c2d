/*
 * Builds the sale catalogue's cache keys; `all` is the prefix of every list key.
 */
import type { SaleCatalogueFilters } from "./sale-catalogue";

export const buildPOSProductListKey = (filters?: SaleCatalogueFilters) => ["pos-products", filters] as const;
export const posProductKeys = { all: ["pos-products"] as const, list: buildPOSProductListKey };
