import { useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { readReply } from "@/core/http/reply";
import { amount, list, orNone, orNull, record } from "@/core/http/shape";

/** Not part of `productKeys`, as a save refetches the product between its steps, but must not refetch the stock. */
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

/** One branch's stock of a product and its variants. */
export type BranchStock = { inventories: StockRow[]; summary?: { totalQuantity?: number } };

const readStock = record<BranchStock>({
  inventories: list(record<StockRow>({ variantId: amount, quantity: amount, minStock: orNull(amount) })),
  summary: orNone(record({ totalQuantity: orNone(amount) })),
});

/** Throws if any row is incomplete, since stock corrections are calculated from these quantities. */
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
    // Not kept in the cache after use, because stock corrections based on stale quantities would be wrong.
    staleTime: 0,
    gcTime: 0,
  });
}

/** Returns the stock of one variant or, without `variantId`, of a product that has no active variants. */
export function quantityOf({ inventories, summary }: BranchStock, variantId?: number): number {
  const own = inventories.find(({ variant }) => variant?.isDefault);
  // The other rows may belong to removed variants that still have stock, so only the product's own row counts.
  if (variantId === undefined && own && inventories.length > 1) return own.quantity;
  const rows = inventories.filter((row) => variantId === undefined || row.variantId === variantId);
  const sum = rows.reduce((total, { quantity }) => total + quantity, 0);
  return variantId === undefined ? (summary?.totalQuantity ?? sum) : sum;
}

/** The stock at which a variant, or the product as a whole, counts as running out; null if none is set. */
export function minStockOf({ inventories }: BranchStock, variantId?: number): number | null {
  const row =
    variantId === undefined
      ? (inventories.find(({ variant }) => variant?.isDefault) ?? inventories[0])
      : inventories.find((one) => one.variantId === variantId);
  return row?.minStock ?? null;
}
