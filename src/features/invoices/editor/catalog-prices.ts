import { queryClient } from "@/core/query-client";
import { fetchPOSProducts } from "@/records/products/sale-catalogue";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";

const FRESH_MS = 60_000;

/** The shop's prices of some variants; empty when they cannot be had. */
export async function catalogPrices(variantIds: readonly number[]): Promise<ReadonlyMap<number, number>> {
  if (variantIds.length === 0) return new Map();
  const products = await queryClient
    .fetchQuery({
      queryKey: posProductKeys.list(),
      queryFn: ({ signal }) => fetchPOSProducts(undefined, signal),
      staleTime: FRESH_MS,
    })
    .catch(() => []);
  return new Map(
    products
      .filter(({ id, finalPrice }) => variantIds.includes(id) && finalPrice > 0)
      .map(({ id, finalPrice }) => [id, finalPrice]),
  );
}
