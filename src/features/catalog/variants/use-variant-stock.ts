import { useQuery } from "@tanstack/react-query";
import { api } from "@/core/http/api";
import { failIfRefused } from "@/core/http/read-payload";
import { pickMinStock, readInventoryLimitRows } from "../product-form/inventory-limits";
import { readVariantInventoryQuantity } from "../product-form/variant-drafts";

const UNREADABLE = "دریافت موجودی تنوع ناموفق بود";

type Target = { productId?: number; variantId?: number; branchId: number; enabled: boolean };

/** What a branch holds of a saved variant at this moment, and below which number it runs out. */
export function useVariantStock({ productId, variantId, branchId, enabled }: Target) {
  return useQuery({
    queryKey: ["variant-inventory", productId, variantId, branchId],
    queryFn: async ({ signal }) => {
      if (!productId || !variantId || !branchId) return null;
      const request = api.v0.inventory.product({ productId });
      const reply = failIfRefused(await request.get({ query: { branchId }, fetch: { signal } }), UNREADABLE);
      return {
        quantity: readVariantInventoryQuantity(reply, variantId),
        minStock: pickMinStock(readInventoryLimitRows(reply), variantId) ?? null,
      };
    },
    enabled: enabled && Boolean(productId && variantId && branchId),
    // Changes are counted from this number: an old copy would make a wrong correction.
    staleTime: 0,
    gcTime: 0,
  });
}
