/*
 * Finds variants in a shop's catalogue and answers questions about their stock, price and label.
 * Lookups go by variant id through one search over the products, and the label and the stock
 * change both build on it. A stock change edits the variant's own stock rows in place, and one
 * variant has at most one row per branch as long as rows are added here.
 */
import { getEffectiveUnitPrice } from "@/domain/money/business-currency";
import { catalogOf, type Product, type Variant } from "../catalog/records";
import { businessCurrencyOf } from "../money";
import type { Place } from "../shop";

/** The attribute values that distinguish the variant from the other variants of its product. */
export const attributesText = (variant: Variant) => variant.attributes.map((one) => one.value).join(" / ");

export function findVariant(place: Place, id: number): { product: Product; variant: Variant } | undefined {
  for (const product of catalogOf(place).products) {
    const variant = product.variants.find((one) => one.id === id);
    if (variant) return { product, variant };
  }
}

/**
 * A variant with attributes reads like "Shirt (Red / L)", and one without them is just the product
 * name. An id that is not in the catalogue still gets a label with its number.
 */
export function titleOf(place: Place, id: number): string {
  const found = findVariant(place, id);
  if (!found) return `تنوع ${id}`;
  const attributes = attributesText(found.variant);
  return attributes ? `${found.product.name} (${attributes})` : found.product.name;
}

export const quantityIn = (variant: Variant, branchId: number) =>
  variant.stock.find((one) => one.branchId === branchId)?.quantity ?? 0;

/**
 * A null minimum means that no threshold is set, so the row never counts as low. Reaching the
 * minimum is enough: with a minimum of 5, a quantity of 5 is low.
 */
export const isLow = ({ quantity, minStock }: Variant["stock"][number]) =>
  minStock !== null && quantity <= minStock;

/**
 * The quantity is a change to add, so a negative number takes stock out. An unknown variant is
 * skipped silently.
 */
export function moveStock(place: Place, variantId: number, branchId: number, quantity: number) {
  const stock = findVariant(place, variantId)?.variant.stock;
  const row = stock?.find((one) => one.branchId === branchId);
  // Rounding to three decimals removes floating-point remains: 0.1 + 0.2 is stored as 0.3.
  if (row) row.quantity = Math.round((row.quantity + quantity) * 1000) / 1000;
  else stock?.push({ branchId, quantity, minStock: null });
}

/** Estimates the purchase cost as 65 % of the selling price. Zero without an active price in the shop's currency. */
export function averageCostOf(place: Place, { prices }: Variant): number {
  const currency = businessCurrencyOf(place);
  const price = prices.find((one) => one.active && one.currencyId === currency.id);
  // An effective unit price of 180 gives a cost of 117.
  return price ? Math.round(getEffectiveUnitPrice(price.price, price.discountPercent) * 0.65) : 0;
}

export const branchName = (place: Place, id: number | null) =>
  catalogOf(place).branches.find((one) => one.id === id)?.name ?? null;
