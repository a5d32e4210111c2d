/**
 * The business and product in the form, either now or when proposals were requested. If the two contexts differ, the
 * proposals are outdated.
 */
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

export const isProductMagicContextCurrent = (one: ProductMagicContext, other: ProductMagicContext) =>
  productMagicOwnerKey(one) === productMagicOwnerKey(other) && one.identityKey === other.identityKey;
