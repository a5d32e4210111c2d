import { useQuery } from "@tanstack/react-query";
import { fetchBranchStock, minStockOf, quantityOf } from "../product-form/branch-stock";

type Target = { productId?: number; variantId?: number; branchId: number | null; enabled: boolean };

/** Fetches a saved variant's current stock in a branch, and its minimum stock there. */
export function useVariantStock({ productId, variantId, branchId, enabled }: Target) {
  return useQuery({
    queryKey: ["variant-inventory", productId, variantId, branchId],
    queryFn: async ({ signal }) => {
      if (!productId || !variantId || !branchId) return null;
      const stock = await fetchBranchStock(productId, branchId, signal);
      return { quantity: quantityOf(stock, variantId), minStock: minStockOf(stock, variantId) };
    },
    enabled: enabled && Boolean(productId && variantId && branchId),
    // Stock changes are calculated from this quantity, so a stale one would make them wrong.
    staleTime: 0,
    gcTime: 0,
  });
}
