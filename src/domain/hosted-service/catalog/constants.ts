/**
 * Holds the limits, sort keys and filter types of the catalog lists, with helpers that interpret a
 * filter. The `catalogFilterReads...` functions tell whether a filter depends on cost or stock
 * data, and `hasCatalogFacts` combines them to tell whether any such condition is set.
 */
export const VARIANT_SELECT_ALL_CAP = 2000;
export const PRICE_DOCUMENT_MAX_ITEMS = 2000;
export const VARIANT_BY_IDS_PAGE_SIZE = 500;

export const CATALOG_STOCK_STATES = ["in", "out", "low"] as const;
/** "dead": in stock, but not sold in the last `CATALOG_SOLD_WINDOW_DAYS` days. */
export const CATALOG_SOLD_STATES = ["some", "none", "dead"] as const;
export const CATALOG_SOLD_WINDOW_DAYS = 30;
export const CATALOG_LOW_MARGIN_PERCENT = 15;

export const PRODUCT_LIST_SORT_KEYS = [
  "id",
  "createdAt",
  "updatedAt",
  "name",
  "price",
  "inventory",
  "purchasePrice",
  "sold",
] as const;

export const VARIANT_LIST_SORT_KEYS = [
  "updatedAt",
  "createdAt",
  "name",
  "price",
  "inventory",
  "purchasePrice",
  "sold",
  "margin",
] as const;

export const PRODUCT_SEARCH_FIELDS = ["all", "name", "code", "barcode", "codes"] as const;

/** One of the fields above, or, for example, "spec:12" to search only the product attribute with the id 12. */
export type ProductSearchField = (typeof PRODUCT_SEARCH_FIELDS)[number] | `spec:${number}`;

/**
 * Either end may be missing, which leaves the range open on that side.
 */
export type CatalogRange = { min?: number; max?: number };

export type CatalogFactsFilter = {
  salePrice?: CatalogRange;
  purchasePrice?: CatalogRange;
  purchasePriceMissing?: boolean;
  stockState?: (typeof CATALOG_STOCK_STATES)[number];
  stock?: CatalogRange;
  marginPercent?: CatalogRange;
  sold?: (typeof CATALOG_SOLD_STATES)[number];
};

/**
 * Returns undefined for unknown text, so the caller chooses the default.
 */
export function parseProductSearchField(text: string | null | undefined): ProductSearchField | undefined {
  // The id has one to ten digits and no leading zero: "spec:12" passes, "spec:0" and "spec:012" do
  // not.
  if (text && /^spec:[1-9][0-9]{0,9}$/.test(text)) return text as ProductSearchField;
  return PRODUCT_SEARCH_FIELDS.find((field) => field === text);
}

/**
 * "spec:12" gives 12; a named field such as "barcode" gives null.
 */
export function productSearchFieldSpecId(field: ProductSearchField | null | undefined): number | null {
  return field?.startsWith("spec:") ? Number(field.slice("spec:".length)) : null;
}

/**
 * Tests the type and not the value, because a limit of 0 is a real condition.
 */
export function hasCatalogRange(range: CatalogRange | null | undefined): boolean {
  return typeof range?.min === "number" || typeof range?.max === "number";
}

export function hasCatalogFacts(filter: CatalogFactsFilter | null | undefined): boolean {
  return (
    hasCatalogRange(filter?.salePrice) ||
    catalogFilterReadsCost(filter) ||
    catalogFilterReadsStock(filter) ||
    Boolean(filter?.sold)
  );
}

/**
 * "dead" needs stock figures as well as sales, since it means unsold goods still in stock; "some"
 * and "none" do not.
 */
export function catalogFilterReadsStock(filter: CatalogFactsFilter | null | undefined): boolean {
  return Boolean(filter?.stockState) || hasCatalogRange(filter?.stock) || filter?.sold === "dead";
}

/**
 * A margin cannot be worked out without the purchase price, so its range counts too.
 * `purchasePriceMissing: false` sets no condition.
 */
export function catalogFilterReadsCost(filter: CatalogFactsFilter | null | undefined): boolean {
  return (
    hasCatalogRange(filter?.purchasePrice) ||
    hasCatalogRange(filter?.marginPercent) ||
    filter?.purchasePriceMissing === true
  );
}
