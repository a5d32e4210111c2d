export const CATALOG_REQUIRED_FIELDS = ["image", "category", "price"] as const;
export const CATALOG_RECOMMENDED_FIELDS = ["description", "barcode"] as const;
/** The product list can be filtered for products that lack one of these fields. */
export const CATALOG_MISSING_FIELDS = [...CATALOG_REQUIRED_FIELDS, ...CATALOG_RECOMMENDED_FIELDS] as const;

export type CatalogMissingField = (typeof CATALOG_MISSING_FIELDS)[number];

export function isCatalogMissingField(text: string | null | undefined): text is CatalogMissingField {
  return CATALOG_MISSING_FIELDS.some((field) => field === text);
}
