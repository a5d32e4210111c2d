import { queryClient } from "@/core/query-client";
import { nameParts } from "@/domain/catalog/name-parts";
import { fetchPOSProducts, type SaleProduct } from "@/records/products/sale-catalogue";
import { posProductKeys } from "@/records/products/sale-catalogue-keys";

const FRESH_MS = 60_000;

const goods = (search?: string): Promise<SaleProduct[]> => {
  const filters = search ? { search } : undefined;
  return queryClient
    .fetchQuery({
      queryKey: posProductKeys.list(filters),
      queryFn: ({ signal }) => fetchPOSProducts(filters, signal),
      staleTime: FRESH_MS,
    })
    .catch(() => []);
};

/** Returns the shop's prices for these lines, by variant id. Prices that are zero or fail to load are missing. */
export async function catalogPrices(
  lines: readonly { variantId: number | null; name: string }[],
): Promise<ReadonlyMap<number, number>> {
  const wanted = lines.filter(({ variantId }) => variantId);
  if (wanted.length === 0) return new Map();
  const first = await goods();
  // The first list is limited: in a large shop, the other products have to be searched for by name.
  const missing = wanted.filter(({ variantId }) => !first.some(({ id }) => id === variantId));
  const found = [
    first,
    ...(await Promise.all(missing.map(({ name }) => goods(nameParts(name).title)))),
  ].flat();
  return new Map(
    found
      .filter(({ id, finalPrice }) => finalPrice > 0 && wanted.some(({ variantId }) => variantId === id))
      .map(({ id, finalPrice }) => [id, finalPrice]),
  );
}
