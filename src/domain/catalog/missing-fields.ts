/** The required and recommended fields that a product may lack. The product list has a filter for each of them. */
export const CATALOG_REQUIRED_FIELDS = ["image", "category", "price"] as const;
export const CATALOG_RECOMMENDED_FIELDS = ["description", "barcode"] as const;
export const CATALOG_MISSING_FIELDS = [...CATALOG_REQUIRED_FIELDS, ...CATALOG_RECOMMENDED_FIELDS] as const;

export type CatalogMissingField = (typeof CATALOG_MISSING_FIELDS)[number];

export function isCatalogMissingField(text: string | null | undefined): text is CatalogMissingField {
  return CATALOG_MISSING_FIELDS.some((field) => field === text);
}
