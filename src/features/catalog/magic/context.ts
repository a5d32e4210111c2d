/** The business and the product that a proposal was requested for. */
export type ProductMagicContext = {
  businessId: string | null;
  mode: "create" | "edit";
  productId?: number;
  /** The key by which the product could be looked up, from its name or barcode at that time; null if there was none. */
  identityKey: string | null;
};

/** Identifies the form's business and product. Unlike `identityKey`, it does not change with the name or barcode. */
export const productMagicOwnerKey = ({ businessId, mode, productId }: ProductMagicContext) =>
  JSON.stringify([businessId, mode, productId ?? null]);

export const isProductMagicContextCurrent = (one: ProductMagicContext, other: ProductMagicContext) =>
  productMagicOwnerKey(one) === productMagicOwnerKey(other) && one.identityKey === other.identityKey;
