/** One line of a stock document while it is being written; numbers stay as they were typed. */
export type InventoryDocumentItem = {
  variantId: number;
  /** Lines of older documents come without it. */
  productId?: number;
  productName: string;
  variantTitle: string;
  sku?: string | null;
  barcode?: string | null;
  imageUrl?: string | null;
  /** What the branch had when the line was made; in a count, when its number was written. */
  branchInventoryQuantity?: number | null;
  /** In a count: whether that stock could be read when the number was written; absent until it was tried. */
  hasStockThen?: boolean;
  currencyCode?: string | null;
  value: string;
  unitPrice: string;
  /** Where a move between variants puts the goods. */
  targetVariantId?: number | null;
};
