import type { VariantSearchHit } from "@/features/inventory/variant-search";

export const MAX_PRODUCT_CARDS = 10;
const MAX_LINES = 30;
export const MAX_QUANTITY = 999;

export type CartLine = { variant: VariantSearchHit; quantity: number };

/** Removes the variant if it is chosen, else adds it. At `MAX_PRODUCT_CARDS`, it adds nothing. */
export function toggleCard(
  chosen: readonly VariantSearchHit[],
  variant: VariantSearchHit,
): VariantSearchHit[] {
  const others = chosen.filter(({ id }) => id !== variant.id);
  if (others.length < chosen.length || chosen.length >= MAX_PRODUCT_CARDS) return others;
  return [...chosen, variant];
}

export function addToCart(lines: readonly CartLine[], variant: VariantSearchHit): CartLine[] {
  if (lines.some((line) => line.variant.id === variant.id)) return stepLine(lines, variant.id, 1);
  return lines.length < MAX_LINES ? [...lines, { variant, quantity: 1 }] : [...lines];
}

/** Changes a line's quantity by one, up to `MAX_QUANTITY`. At 0 the line is removed. */
export const stepLine = (lines: readonly CartLine[], variantId: number, step: 1 | -1): CartLine[] =>
  lines.flatMap((line) => {
    if (line.variant.id !== variantId) return line;
    const quantity = Math.min(line.quantity + step, MAX_QUANTITY);
    return quantity < 1 ? [] : { ...line, quantity };
  });
