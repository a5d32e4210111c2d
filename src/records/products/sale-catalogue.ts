/*
 * Loads sellable variants, either as a cached list or by looking up one product code. Both paths
 * check the reply with a reader first and then pass each product through `atBranch`, which
 * recalculates its stock for the chosen branch. The branch is never part of the request, so
 * skipping that step would show the figures as the service sent them.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query";
import { GENERIC_ERROR_MESSAGE } from "@/core/errors";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { amount, label, list, oneOf, record } from "@/core/http/shape";
import { withoutAbsent } from "@/domain/orders/read-fields";
import { posProductKeys } from "./sale-catalogue-keys";

/** One sellable variant. */
export type SaleProduct = {
  id: number;
  productId: number;
  name: string;
  sku: string | null;
  primaryBarcode: string | null;
  systemBarcode: string | null;
  aliasBarcodes?: string[];
  imageUrl: string | null;
  variantAttributes?: Record<string, string>;
  unitBaseLabel: string;
  /** In the business currency. */
  finalPrice: number;
  prices?: SalePriceRow[];
  inventory: BranchStockRow[];
  infiniteInventory: boolean;
  availableQuantity: number;
  hasStock: boolean;
  isLowStock: boolean;
};

export type SalePriceRow = { id: number; effectivePrice: number | string | null; currencyCode: string };
/**
 * A null `minStock` sets no threshold, so such a row never counts as low.
 */
export type BranchStockRow = { branchId: number; availableQuantity: number; minStock: number | null };
/**
 * Exactly the fields that depend on the branch; spread over a product, they replace its own
 * figures.
 */
export type BranchStock = Pick<SaleProduct, "inventory" | "availableQuantity" | "hasStock" | "isLowStock">;

export type SaleCatalogueFilters = {
  /** Limits the stock figures to one branch. This happens in the app: the service always sends all branches. */
  branchId?: number;
  search?: string;
  barcode?: string;
  categoryId?: number;
  active?: boolean;
  offset?: number;
  limit?: number;
};

const FRESH_MS = 60_000;

/** The maximum number of products in a list, unless the filters set another `limit`. */
export const CATALOGUE_LIMIT = 200;

/**
 * Blank search texts count as unset. `active: false` and `offset: 0` do not: they become "false"
 * and "0", because only null and undefined are treated as absent.
 */
export function buildPOSProductsRequestQuery(filters: SaleCatalogueFilters = {}): Record<string, string> {
  const { limit = CATALOGUE_LIMIT, search, barcode, categoryId, active, offset } = filters;
  return withoutAbsent({
    limit: String(limit),
    search: search?.trim() || undefined,
    barcode: barcode?.trim() || undefined,
    categoryId: categoryId == null ? undefined : String(categoryId),
    active: active == null ? undefined : String(active),
    offset: offset == null ? undefined : String(offset),
  }) as Record<string, string>;
}

/**
 * Counts an unusable quantity as 0, so that one bad row cannot turn the whole sum into NaN.
 */
const quantityOf = (value: unknown) => (typeof value === "number" && Number.isFinite(value) ? value : 0);

/**
 * Adds up the rows of one branch. With 5 pieces and a `minStock` of 5 in branch 1, and 9 pieces in
 * branch 2, branch 1 gets a quantity of 5, is in stock and is low, since the threshold itself
 * counts as low. A branch without rows has 0 pieces and is not low. Infinite stock overrides both
 * flags but leaves the quantity as it is.
 */
export function resolveBranchScopedProductStock(
  stock: readonly BranchStockRow[],
  branchId: number,
  infinite = false,
): BranchStock {
  const inventory = stock.filter((row) => row.branchId === branchId);
  const availableQuantity = inventory.reduce((sum, row) => sum + quantityOf(row.availableQuantity), 0);
  const isLow = ({ minStock, availableQuantity: available }: BranchStockRow) =>
    typeof minStock === "number" && Number.isFinite(minStock) && available <= minStock;
  return {
    inventory,
    availableQuantity,
    hasStock: infinite || availableQuantity > 0,
    isLowStock: !infinite && inventory.some(isLow),
  };
}

/**
 * Without a positive branch id the product is returned unchanged; otherwise the result is a copy.
 */
function atBranch(product: SaleProduct, branchId: number | undefined): SaleProduct {
  if (!branchId || branchId <= 0) return product;
  // The product reader names only the two ids and the name, so `inventory` may not be an array
  // here.
  const stock = Array.isArray(product.inventory) ? product.inventory : [];
  const isInfinite = product.infiniteInventory === true;
  return { ...product, ...resolveBranchScopedProductStock(stock, branchId, isInfinite) };
}

const readProduct = record<SaleProduct>({ id: amount, productId: amount, name: label });
const readCatalogue = record<{ products: SaleProduct[] }>({ products: list(readProduct) });

export async function fetchPOSProducts(
  filters: SaleCatalogueFilters = {},
  signal?: AbortSignal,
): Promise<SaleProduct[]> {
  const query = buildPOSProductsRequestQuery(filters);
  const result = await api.v0.pos.products.get({ query, fetch: { signal } });
  // Some replies have `products` at the top level instead of in the payload.
  const read = (payload: unknown) => readCatalogue(payload ?? result.data);
  const { products } = readReply(result, GENERIC_ERROR_MESSAGE, read).payload;
  return products.map((product) => atBranch(product, filters.branchId));
}

type CatalogueOptions = {
  enabled?: boolean;
  /** Keeps the previous list on screen while the list for new filters loads. */
  keepPreviousResults?: boolean;
};

export function usePOSProducts(
  filters?: SaleCatalogueFilters,
  { enabled = true, keepPreviousResults = false }: CatalogueOptions = {},
) {
  // The key holds all filters, including `branchId`, so each branch has its own cache entry
  // although the branch is not sent to the service.
  return useQuery({
    queryKey: posProductKeys.list(filters),
    queryFn: ({ signal }) => fetchPOSProducts(filters, signal),
    // Long enough for a quick look at the cart without a refetch, but short, as other devices change prices and stock.
    staleTime: FRESH_MS,
    enabled,
    placeholderData: keepPreviousResults ? keepPreviousData : undefined,
  });
}

/** The result of looking up a scanned or typed product code. */
export type ProductLookup =
  | { status: "found"; product: SaleProduct; matchedBy: string }
  | { status: "ambiguous"; products: SaleProduct[] }
  | { status: "inactive" | "no-price"; productId: number; name: string }
  | { status: "not-found" };

/**
 * Reads the status first, because it decides which other fields must be checked: one product when
 * found, a list when ambiguous.
 */
function readLookup(payload: unknown): ProductLookup {
  const { status } = record<{ status: ProductLookup["status"] }>({ status: oneOf(LOOKUP_OUTCOMES) })(payload);
  if (status === "found") return record<Outcome<"found">>({ product: readProduct })(payload);
  if (status === "ambiguous") return record<Outcome<"ambiguous">>({ products: list(readProduct) })(payload);
  return record<Outcome<"inactive" | "no-price" | "not-found">>()(payload);
}

type Outcome<Status> = Extract<ProductLookup, { status: Status }>;
/**
 * Must list each status of `ProductLookup`: the type does not force a newly added one to appear
 * here, and `readLookup` accepts statuses by this list.
 */
const LOOKUP_OUTCOMES = ["found", "ambiguous", "inactive", "no-price", "not-found"] as const;

/**
 * Only results that carry products are adjusted to the branch; the other outcomes are returned as
 * they were read.
 */
export async function lookupPOSProductByCode(code: string, branchId?: number): Promise<ProductLookup> {
  const result = await api.v0.pos.products.lookup.get({ query: { code } });
  const { payload: answer } = readReply(result, "خطا در جستجوی کالا", readLookup);
  if (answer.status === "found") return { ...answer, product: atBranch(answer.product, branchId) };
  if (answer.status !== "ambiguous") return answer;
  return { ...answer, products: answer.products.map((product) => atBranch(product, branchId)) };
}
