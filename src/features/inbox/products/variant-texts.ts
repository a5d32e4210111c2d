import type { VariantSearchHit } from "@/features/inventory/variant-search";
import type { useLivePrices } from "@/money/live-prices";

export type LiveOf = ReturnType<typeof useLivePrices>["liveOf"];

/**
 * Returns the variant's price in the shop after discount, or null if it has none. A price in gold or a foreign currency
 * is converted to the business currency at the latest rate, if there is one.
 */
export function shopPrice(
  { prices }: VariantSearchHit,
  liveOf: LiveOf,
): { amount: number; currencyCode?: string } | null {
  const first = prices?.[0];
  if (!first) return null;
  const amount = Number(first.price) * (1 - Number(first.discountPercent ?? 0) / 100);
  const currencyCode = first.currency?.code;
  const live = liveOf(amount, currencyCode);
  return live ? { amount: live.amount } : { amount, currencyCode };
}

export const isInStock = ({ infiniteInventory, inventory = [] }: VariantSearchHit): boolean =>
  infiniteInventory === true || inventory.some(({ quantity }) => Number(quantity) > 0);

export const variantImage = ({ assets = [], product }: VariantSearchHit): string | null =>
  [...assets, ...(product.assets ?? [])].find(({ type }) => type === "IMAGE")?.url ?? null;

export const variantTitle = ({ product }: VariantSearchHit): string => product.name;

export const variantLabel = ({ attributes = [] }: VariantSearchHit): string | null =>
  attributes.map(({ key, value }) => `${key}: ${value}`).join("، ") || null;
