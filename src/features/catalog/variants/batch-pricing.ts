/*
 * Applies one change of price, discount or stock to many variant drafts, and finds the price that
 * they share. A change is validated before it is applied, and an invalid one leaves the variants
 * as they are. Read-only drafts pass through unchanged and count neither as skipped nor towards
 * the shared price. Changed drafts are copies, so the input is never mutated.
 */
import type { VariantDraft } from "../product-form/variant-drafts";

/** A change to all editable variants at once. Fields that are undefined here stay as they are in each variant. */
export type VariantBatchChange = { price?: number; discountPercent?: number; infiniteInventory?: boolean };

/**
 * Returns the text of the first problem, or undefined if the change can be applied.
 */
export function validateVariantBatchPrice({
  price,
  discountPercent,
  infiniteInventory,
}: VariantBatchChange): string | undefined {
  if (price === undefined && discountPercent === undefined && infiniteInventory === undefined) {
    return "حداقل یک تغییر گروهی را مشخص کنید.";
  }
  if (price !== undefined && !(Number.isFinite(price) && price >= 0)) return "قیمت باید صفر یا بیشتر باشد.";
  // The range is negated as a whole so that NaN fails too, since every comparison with NaN is
  // false.
  if (discountPercent !== undefined && !(discountPercent >= 0 && discountPercent <= 100)) {
    return "تخفیف باید بین صفر و صد باشد.";
  }
  return undefined;
}

export function applyVariantBatchPrice(variants: VariantDraft[], change: VariantBatchChange): VariantDraft[] {
  if (validateVariantBatchPrice(change)) return variants;
  // The tests below are for undefined, so 0 and false are applied as real changes. A new price
  // also resets `priceCleared`.
  const { price, discountPercent, infiniteInventory } = change;
  return variants.map((variant) =>
    variant.readOnly
      ? variant
      : {
          ...variant,
          ...(price === undefined ? {} : { price, priceCleared: false }),
          ...(discountPercent === undefined ? {} : { discountPercent }),
          ...(infiniteInventory === undefined ? {} : { infiniteInventory }),
        },
  );
}

/** Applies the change, but not its price to variants priced in another currency. `skipped` counts those variants. */
export function applyVariantBatchPriceInCurrency(
  variants: VariantDraft[],
  change: VariantBatchChange,
  currencyCode: string,
  currencyCodeOf: (variant: VariantDraft) => string,
): { variants: VariantDraft[]; skipped: number } {
  if (change.price === undefined || validateVariantBatchPrice(change)) {
    return { variants: applyVariantBatchPrice(variants, change), skipped: 0 };
  }
  // A change of `{ price: 500 }` leaves nothing here. That fails validation, so
  // `applyVariantBatchPrice` returns the foreign variant as it is. A discount given along with the
  // price still applies.
  const { price: _price, ...withoutPrice } = change;
  const plain = (code: string) => code.trim().toUpperCase();
  const isForeign = (variant: VariantDraft) =>
    !variant.readOnly && plain(currencyCodeOf(variant)) !== plain(currencyCode);
  return {
    variants: variants.flatMap((variant) =>
      applyVariantBatchPrice([variant], isForeign(variant) ? withoutPrice : change),
    ),
    skipped: variants.filter(isForeign).length,
  };
}

/** The price that all editable variants share, else 0. */
export function getCommonVariantPrice(variants: VariantDraft[]): number {
  const prices = variants.filter((variant) => !variant.readOnly).map((variant) => variant.price);
  const [first] = prices;
  // Also covers an empty list and a first price that is missing. Prices of 500, 500 and 700 pass
  // this line but give 0 on the next.
  if (first === undefined || !Number.isFinite(first) || first <= 0) return 0;
  return prices.every((price) => price === first) ? first : 0;
}
