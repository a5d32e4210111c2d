import type { ProductFieldAccess } from "../product-form/field-access";
import type { VariantDraft } from "../product-form/variant-drafts";

/** The price and discount of a variant, or those of the product, which apply to variants without their own. */
export type VariantPricing = { price?: number | null; discountPercent?: number | null };

const TOLERANCE = 0.000001;

export function resolveVariantPricingDefaults(
  variants: VariantDraft[],
  defaults: VariantPricing,
): VariantDraft[] {
  return changeEditable(variants, (variant) =>
    withPricing(variant, {
      price: variant.price ?? defaults.price,
      discountPercent: variant.discountPercent ?? defaults.discountPercent,
    }),
  );
}

/**
 * Applies the product's price and discount (`defaults`) to variants without their own. A variant that takes the
 * product's price also takes the product's currency, even if the variant had a price in another currency before.
 */
export function resolvePricingInCurrency(
  variants: VariantDraft[],
  defaults: VariantPricing,
  currencyId: number | undefined,
): VariantDraft[] {
  return resolveVariantPricingDefaults(variants, defaults).map((variant, index) => {
    const tookBasePrice = variants[index].price == null && variant.price != null;
    return tookBasePrice && variant.currencyId && currencyId ? { ...variant, currencyId } : variant;
  });
}

/** Applies the product's new price and discount to variants that had the previous ones or none of their own. */
export function updateVariantPricingDefaults(
  variants: VariantDraft[],
  previous: VariantPricing,
  next: VariantPricing,
): VariantDraft[] {
  const follow = (variant: VariantDraft, field: keyof VariantPricing) => {
    const [own, before, after] = [variant[field], previous[field], next[field]].map(
      (one) => one ?? undefined,
    );
    if (before === after) return own;
    return own === undefined || own === before ? after : own;
  };
  return changeEditable(variants, (variant) =>
    withPricing(variant, {
      price: follow(variant, "price"),
      discountPercent: follow(variant, "discountPercent"),
    }),
  );
}

/** Restores the saved prices or discounts if the user may not change them. New variants then get none. */
export function withoutLockedVariantPricing(
  variants: VariantDraft[],
  savedVariants: VariantDraft[],
  access: Pick<ProductFieldAccess, "price" | "discount">,
): VariantDraft[] {
  if (access.price && access.discount) return variants;
  const savedById = new Map(savedVariants.flatMap((one) => (one.id === undefined ? [] : [[one.id, one]])));
  return changeEditable(variants, (variant) => {
    const saved = variant.id === undefined ? undefined : savedById.get(variant.id);
    const price = access.price ? variant.price : saved?.price;
    const ownDiscount = price == null ? undefined : variant.discountPercent;
    return {
      ...variant,
      price,
      discountPercent: access.discount ? ownDiscount : saved?.discountPercent,
      priceCleared: access.price ? variant.priceCleared : false,
    };
  });
}

export function hasVariantPricingChanged(a: VariantPricing, b: VariantPricing): boolean {
  const differ = (one: number, other: number) => Math.abs(one - other) >= TOLERANCE;
  const priceChanged =
    a.price == null || b.price == null ? (a.price == null) !== (b.price == null) : differ(a.price, b.price);
  return priceChanged || differ(a.discountPercent ?? 0, b.discountPercent ?? 0);
}

/**
 * Returns a variant with the price and discount that all active variants share in the product's currency. Returns
 * undefined if they differ or have no price, or if fewer than two variants are active, because the price of a single
 * variant counts as its own.
 */
export function sharedPricingOf(
  variants: readonly VariantDraft[],
  productCurrencyId: number | undefined,
): VariantDraft | undefined {
  const active = variants.filter((variant) => variant.active);
  const [first] = active;
  const isShared = active.every(
    (one) =>
      !hasVariantPricingChanged(one, first) && (one.currencyId ?? productCurrencyId) === productCurrencyId,
  );
  return active.length > 1 && first.price !== undefined && isShared ? first : undefined;
}

/** Returns the discount that all active variants have. Undefined if they differ, or have none of their own. */
export function sharedDiscountOf(variants: readonly VariantDraft[]): number | undefined {
  const [shared, ...others] = new Set(
    variants.filter(({ active }) => active).map(({ discountPercent }) => discountPercent),
  );
  return others.length === 0 ? shared : undefined;
}

const changeEditable = (variants: VariantDraft[], change: (variant: VariantDraft) => VariantDraft) =>
  variants.map((variant) => (variant.readOnly ? variant : change(variant)));

function withPricing(variant: VariantDraft, { price, discountPercent }: VariantPricing): VariantDraft {
  return {
    ...variant,
    price: price ?? undefined,
    discountPercent: discountPercent ?? undefined,
    ...(variant.priceCleared && price != null ? { priceCleared: false } : {}),
  };
}
