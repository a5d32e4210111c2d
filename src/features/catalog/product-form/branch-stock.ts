import { useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { amount, list, orNone, orNull, record } from "@/core/http/shape";

/** Outside the product keys: a product is fetched again in the middle of its save, and its stock must not be. */
export const branchStockKeys = {
  all: ["product-inventory"] as const,
  of: (productId: number | undefined, branchId: number | null | undefined) =>
    ["product-inventory", productId, branchId] as const,
};

type StockRow = {
  variantId: number;
  quantity: number;
  minStock?: number | null;
  variant?: { isDefault?: boolean } | null;
};

/** What one branch holds of a product and its variants. */
export type BranchStock = { inventories: StockRow[]; summary?: { totalQuantity?: number } };

const readStock = record<BranchStock>({
  inventories: list(record<StockRow>({ variantId: amount, quantity: amount, minStock: orNull(amount) })),
  summary: orNone(record({ totalQuantity: orNone(amount) })),
});

/** One row that is not whole fails the reply: corrections count from these figures. */
export async function fetchBranchStock(
  productId: number,
  branchId: number,
  signal?: AbortSignal,
): Promise<BranchStock> {
  const result = await api.v0.inventory
    .product({ productId })
    .get({ query: { branchId }, fetch: { signal } });
  return readReply(result, "دریافت موجودی شعبه ناموفق بود. دوباره تلاش کنید.", readStock).payload;
}

export function useBranchStock(productId: number | undefined, branchId: number | null | undefined) {
  return useQuery({
    queryKey: branchStockKeys.of(productId, branchId),
    queryFn: ({ signal }) => (productId && branchId ? fetchBranchStock(productId, branchId, signal) : null),
    enabled: Boolean(productId && branchId),
    // Changes are counted from these numbers: an old copy would make a wrong correction.
    staleTime: 0,
    gcTime: 0,
  });
}

/** The stock of one variant, or of the product as a whole. */
export function quantityOf({ inventories, summary }: BranchStock, variantId?: number): number {
  const own = inventories.find(({ variant }) => variant?.isDefault);
  // Beside variants that were taken away, and may have kept some, the product has its own stock.
  if (variantId === undefined && own && inventories.length > 1) return own.quantity;
  const rows = inventories.filter((row) => variantId === undefined || row.variantId === variantId);
  const sum = rows.reduce((total, { quantity }) => total + quantity, 0);
  return variantId === undefined ? (summary?.totalQuantity ?? sum) : sum;
}

/** Below which number a variant, or the product as a whole, runs out; null where nobody has said. */
export function minStockOf({ inventories }: BranchStock, variantId?: number): number | null {
  const row =
    variantId === undefined
      ? (inventories.find(({ variant }) => variant?.isDefault) ?? inventories[0])
      : inventories.find((one) => one.variantId === variantId);
  return row?.minStock ?? null;
}
