type Amount = number | string;

export type LowStockRow = {
  id: number | string;
  variantId: number;
  quantity?: Amount | null;
  reservedQuantity?: Amount | null;
  minStock?: number | null;
  variant?: {
    isDefault?: boolean;
    sku?: string | null;
    product?: { id?: number; name?: string } | null;
  } | null;
  branch?: { name?: string } | null;
};

const numberOf = (amount: Amount | null | undefined) => Number(amount ?? 0) || 0;

export function stockOfRow({ quantity, reservedQuantity, minStock }: LowStockRow) {
  const [onHand, reserved, minimum] = [quantity, reservedQuantity, minStock].map(numberOf);
  const sellable = onHand - reserved;
  return { onHand, reserved, minimum, sellable, shortfall: sellable - minimum };
}

/** Sorts the rows so that the variant furthest below its minimum comes first. */
export const byShortfall = (rows: readonly LowStockRow[]): LowStockRow[] =>
  [...rows].sort((a, b) => stockOfRow(a).shortfall - stockOfRow(b).shortfall);

/** Counts each product once, even if several of its variants are in the list, or one variant in several branches. */
export const countProducts = (rows: readonly LowStockRow[]): number =>
  new Set(
    rows.map(({ variant, variantId }) => {
      const productId = variant?.product?.id;
      return productId === undefined ? `variant-${variantId}` : `product-${productId}`;
    }),
  ).size;
