/** For whom and what a proposal was asked. */
export type ProductMagicContext = {
  businessId: string | null;
  mode: "create" | "edit";
  productId?: number;
  /** What the product can be looked up by, as its name and barcode stood then. */
  identityKey: string | null;
};

/** The same for as long as the form belongs to the same product, whatever its name. */
export const productMagicOwnerKey = ({ businessId, mode, productId }: ProductMagicContext) =>
  JSON.stringify([businessId, mode, productId ?? null]);

export const isProductMagicContextCurrent = (one: ProductMagicContext, other: ProductMagicContext) =>
  productMagicOwnerKey(one) === productMagicOwnerKey(other) && one.identityKey === other.identityKey;
