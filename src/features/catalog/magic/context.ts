/**
 * The business and the product that the form is for. Proposals are outdated if the form's context has changed since
 * they were requested.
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
