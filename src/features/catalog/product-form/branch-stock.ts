import { useQuery } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { api } from "@/core/http/api";
import { replyOf } from "./save-steps";

/** Outside the product keys: a product is fetched again in the middle of its save, and its stock must not be. */
export const branchStockKeys = {
  all: ["product-inventory"] as const,
  of: (productId: number | undefined, branchId: number | null | undefined) =>
    ["product-inventory", productId, branchId] as const,
};

/** What one branch holds of a product and its variants, as the server sends it. */
export async function fetchBranchStock(
  productId: number,
  branchId: number,
  signal?: AbortSignal,
): Promise<unknown> {
  const request = api.v0.inventory.product({ productId }).get({ query: { branchId }, fetch: { signal } });
  const reply = await replyOf(request);
  const body = asRecord(reply);
  return (body && "payload" in body ? body.payload : reply) ?? null;
}

export function useBranchStock(productId: number | undefined, branchId: number | null | undefined) {
  return useQuery({
    queryKey: branchStockKeys.of(productId, branchId),
    queryFn: ({ signal }) => (productId && branchId ? fetchBranchStock(productId, branchId, signal) : null),
    enabled: Boolean(productId && branchId),
    staleTime: 0,
    refetchOnMount: "always",
  });
}

/** The product's total in the branch; nothing when the reply does not tell. */
export function readTotalQuantity(stock: unknown): number | undefined {
  const payload = asRecord(stock);
  if (!payload) return undefined;
  const total = Number(asRecord(payload.summary)?.totalQuantity ?? 0);
  return Number.isFinite(total) ? total : undefined;
}
