/**
 * A line in the inventory document form or the purchase form. `value` (the quantity) and `unitPrice` are text, because
 * they may be half-typed, like "2.".
 */
export type InventoryDocumentItem = {
  variantId: number;
  /** Missing in some lines, such as those loaded from a saved document. */
  productId?: number;
  productName: string;
  variantTitle: string;
  sku?: string | null;
  barcode?: string | null;
  imageUrl?: string | null;
  /** The branch's stock when the line was added; in a count, when its quantity was entered (see `hasStockThen`). */
  branchInventoryQuantity?: number | null;
  /** In a count: whether the stock could be read when the quantity was entered. Undefined until the app has tried. */
  hasStockThen?: boolean;
  currencyCode?: string | null;
  value: string;
  unitPrice: string;
  /** The variant that receives the stock, if the document moves stock between variants. */
  targetVariantId?: number | null;
};
