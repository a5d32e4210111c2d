/*
 * Merges a marketplace listing into the product form without overwriting what the user entered.
 * Each field has its own condition and goes into a separate change object, which is applied in one
 * step at the end.
 */
import type { CrawlerProduct } from "../../magic/import/api";
import { matchCategoryIdsByHints } from "../../magic/import/matching";
import type { ProductFieldAccess } from "../field-access";
import type { ProductFormValues } from "../form-values";

type ImportContext = {
  fieldAccess: ProductFieldAccess;
  categories: readonly { id: number; name: string }[];
};

/** Fills the empty fields with data from a marketplace. Returns the same `values` if there is nothing to fill in. */
export function withImportedProduct(
  values: ProductFormValues,
  product: CrawlerProduct,
  { fieldAccess, categories }: ImportContext,
): ProductFormValues {
  const { price, discountPercent } = product;
  const [title, description] = [product.name.trim(), product.description?.trim()];
  // A product with variants gets neither price nor discount from the listing.
  const mayPrice = values.variants.length === 0;
  // A discount that is switched on but still at 0 percent counts as empty and may be filled.
  const hasDiscount = values.hasDiscount && values.discountPercent > 0;
  const change: Partial<ProductFormValues> = {};
  if (!values.title.trim() && title) change.title = title;
  if (!values.description.trim() && description) change.description = description;
  if (mayPrice && fieldAccess.price && values.price <= 0 && typeof price === "number" && price > 0) {
    change.price = Math.round(price);
  }
  if (mayPrice && fieldAccess.discount && !hasDiscount && discountPercent && discountPercent > 0) {
    // Caps the listing's discount, so 120 becomes 100.
    change.discountPercent = Math.min(100, discountPercent);
    change.hasDiscount = true;
  }
  if (values.categoryIds.length === 0) {
    const categoryIds = matchCategoryIdsByHints(product.categoryHints, categories);
    // An empty match must not be recorded, or the form would count as changed.
    if (categoryIds.length > 0) change.categoryIds = categoryIds;
  }
  // Returning the same object lets a caller detect by identity that nothing was imported.
  return Object.keys(change).length > 0 ? { ...values, ...change } : values;
}
