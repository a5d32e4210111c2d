/** The business and the product that the form is for. */
export type ProductMagicContext = {
  businessId: string | null;
  mode: "create" | "edit";
  productId?: number;
  /** The key for looking up the product by the form's barcode, name or marketplace URL; null if that is impossible. */
  identityKey: string | null;
};

/** Returns a key for the business and product. Unlike `identityKey`, it does not change with the name or barcode. */
export const productMagicOwnerKey = ({ businessId, mode, productId }: ProductMagicContext) =>
  JSON.stringify([businessId, mode, productId ?? null]);

/**
 * Whether proposals that were requested with the context `requested` still fit the form. If the product had no name or
 * barcode then, the user may have entered them since.
 */
export const isProductMagicContextCurrent = (requested: ProductMagicContext, now: ProductMagicContext) =>
  productMagicOwnerKey(requested) === productMagicOwnerKey(now) &&
  (requested.identityKey === null || requested.identityKey === now.identityKey);
