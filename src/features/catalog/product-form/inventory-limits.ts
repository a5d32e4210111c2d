/*
 * Reads and saves the minimum stock of a product or variant in one branch. The query hook loads
 * the branch's stock and takes the minimum from it; the mutation hook posts new limits and then
 * refetches the queries that depend on them, including the first hook's own. Both share the key
 * prefix in `inventoryLimitKeys`.
 */
import { type QueryKey, useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import { getUserFacingErrorMessage } from "@/core/errors";
import { api } from "@/core/http/api";
import { attentionKeys } from "@/core/http/query-keys";
import { readReply } from "@/core/http/reply";
import { anything } from "@/core/http/shape";
import { refreshed } from "@/core/refreshed";
import { lowStockKeys } from "@/features/inventory/query-keys";
import { productKeys } from "@/records/products/api";
import { Toast } from "@/ui/toast";
import { branchStockKeys, fetchBranchStock, minStockOf } from "./branch-stock";

/**
 * `all` is a prefix of each `row` key, so refetching `all` reaches every row. It is also the
 * mutation key that `InventoryInput` watches to lock its field during a save.
 */
export const inventoryLimitKeys = {
  all: ["inventory", "limits"] as const,
  // Missing ids become 0 to keep the positions fixed: `row(7, 2)` gives `["inventory", "limits",
  // 7, 2, 0]`.
  row: (productId?: number, branchId?: number, variantId?: number) =>
    ["inventory", "limits", productId ?? 0, branchId ?? 0, variantId ?? 0] as const,
};

type Target = { productId?: number; branchId?: number; variantId?: number; enabled?: boolean };

/**
 * Stays idle without a product id or a positive branch id, so the zeros passed to the fetch only
 * satisfy its types.
 */
export function useInventoryMinStock({ productId, branchId, variantId, enabled = true }: Target) {
  return useQuery({
    queryKey: inventoryLimitKeys.row(productId, branchId, variantId),
    queryFn: async ({ signal }) => {
      const stock = await fetchBranchStock(productId ?? 0, branchId ?? 0, signal);
      // The variant is not part of the request. It only selects the minimum from the loaded stock.
      return minStockOf(stock, variantId);
    },
    enabled: enabled && productId !== undefined && Number(branchId) > 0,
    staleTime: 60_000,
  });
}

/** A null clears the limit. */
export type InventoryLimitsInput = {
  variantId?: number;
  productId?: number;
  branchId: number;
  minStock?: number | null;
  maxStock?: number | null;
};

export function useSetInventoryLimits() {
  const client = useQueryClient();
  return useMutation({
    mutationKey: inventoryLimitKeys.all,
    mutationFn: async (input: InventoryLimitsInput) =>
      readReply(await api.v0.inventory.limits.post(input), "ثبت حداقل موجودی انجام نشد", anything),
    // React Query awaits the promise returned here, so the mutation stays pending until it
    // settles.
    onSuccess: (_, { productId }) => {
      const changed: QueryKey[] = [
        inventoryLimitKeys.all,
        branchStockKeys.all,
        ["variant-inventory"],
        lowStockKeys.all,
        attentionKeys.attention(),
      ];
      // The detail query is refetched only when the caller names the product.
      if (productId !== undefined) changed.push(productKeys.detail(productId));
      return refreshed(changed.map((queryKey) => client.refetchQueries({ queryKey })));
    },
    // The error is reported to the user here, so callers need no message of their own.
    onError: (error) => {
      Toast.show({ type: "error", text1: "خطا", text2: getUserFacingErrorMessage(error) });
    },
  });
}
