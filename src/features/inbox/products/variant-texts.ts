import type { VariantSearchHit } from "@/features/inventory/variant-search";

/** What a variant costs in the shop, in the currency of its first price; null without one. */
export function shopPrice({ prices }: VariantSearchHit): { amount: number; currencyCode?: string } | null {
  const first = prices?.[0];
  if (!first) return null;
  const amount = Number(first.price) * (1 - Number(first.discountPercent ?? 0) / 100);
  return { amount, currencyCode: first.currency?.code };
}

export const isInStock = ({ infiniteInventory, inventory = [] }: VariantSearchHit): boolean =>
  infiniteInventory === true || inventory.some(({ quantity }) => Number(quantity) > 0);

export const variantImage = ({ assets = [], product }: VariantSearchHit): string | null =>
  [...assets, ...(product.assets ?? [])].find(({ type }) => type === "IMAGE")?.url ?? null;

export const variantTitle = ({ product }: VariantSearchHit): string => product.name;

export const variantLabel = ({ attributes = [] }: VariantSearchHit): string | null =>
  attributes.map(({ key, value }) => `${key}: ${value}`).join("، ") || null;
