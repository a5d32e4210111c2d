/*
 * Checks the order, the stock figures and the product count on three rows, each with one piece
 * reserved.
 */
import { byShortfall, countProducts, type LowStockRow, stockOfRow } from "./rows";

const row = (id: number, quantity: string, minStock: number, productId?: number): LowStockRow => ({
  id,
  variantId: id,
  quantity,
  reservedQuantity: 1,
  minStock,
  variant: productId ? { product: { id: productId } } : null,
});

test("what is furthest under its minimum leads; reserved goods cannot be sold", () => {
  // The shortfalls are 5 - 1 - 2 = 2, 0 - 1 - 4 = -5 and 3 - 1 - 2 = 0, hence the order 2, 3, 1.
  const rows = [row(1, "5", 2, 7), row(2, "0", 4, 7), row(3, "3", 2)];
  expect(byShortfall(rows).map(({ id }) => id)).toEqual([2, 3, 1]);
  expect(stockOfRow(rows[1])).toMatchObject({ sellable: -1, shortfall: -5 });
  // Two variants of one product, and a variant whose product is unknown.
  expect(countProducts(rows)).toBe(2);
});
