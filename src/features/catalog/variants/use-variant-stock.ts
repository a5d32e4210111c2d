import { useQuery } from "@tanstack/react-query";
import { fetchBranchStock, minStockOf, quantityOf } from "../product-form/branch-stock";

type Target = { productId?: number; variantId?: number; branchId: number | null; enabled: boolean };

/** What a branch holds of a saved variant at this moment, and below which number it runs out. */
export function useVariantStock({ productId, variantId, branchId, enabled }: Target) {
  return useQuery({
    queryKey: ["variant-inventory", productId, variantId, branchId],
    queryFn: async ({ signal }) => {
      if (!productId || !variantId || !branchId) return null;
      const stock = await fetchBranchStock(productId, branchId, signal);
      return { quantity: quantityOf(stock, variantId), minStock: minStockOf(stock, variantId) };
    },
    enabled: enabled && Boolean(productId && variantId && branchId),
    // Changes are counted from this number: an old copy would make a wrong correction.
    staleTime: 0,
    gcTime: 0,
  });
}
