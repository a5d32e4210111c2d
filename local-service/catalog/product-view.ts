/*
 * Turns catalog records into the objects that replies carry. `showProduct` gathers category, unit,
 * preset and images and passes each variant through `showVariant`, which expands its prices,
 * attributes and storage locations. Category, unit and currency ids are replaced by details of
 * those records.
 */
import { getEffectiveUnitPrice } from "@/domain/money/business-currency";
import type { Ctx } from "../context";
import { assetOf, pictureAssetId, pictureUrl } from "../files";
import { storageLocationsOf } from "../inventory/locations";
import { currencyOf, toBusinessAmount } from "../money";
import { catalogOf, type Price, type Product, type Variant } from "./records";
import { valueIdOf, variantWordsOf } from "./variants";

const priceRow = (c: Ctx, { currencyId, ...price }: Price) => {
  const { id, code, symbol } = currencyOf(c.var, currencyId);
  return { ...price, currency: { id, code, symbol } };
};

/**
 * The price shown for the product as a whole: the first active price of its first variant, after
 * the discount. Null if there is none, even if a later variant has a price.
 */
function catalogPrice(c: Ctx, product: Product) {
  const price = product.variants[0]?.prices.find((one) => one.active);
  if (!price) return null;
  const due = getEffectiveUnitPrice(price.price, price.discountPercent);
  return {
    price: due,
    currency: { code: currencyOf(c.var, price.currencyId).code },
    amount: toBusinessAmount(c.var, due, price.currencyId),
  };
}

/**
 * Sample variants have no `imageAssetIds`, hence the default. `barcode` is the primary code, or
 * the shop's own code if that is null.
 */
const showVariant = (
  c: Ctx,
  { stock, primaryBarcode, aliasBarcodes, imageAssetIds = [], ...variant }: Variant,
) => ({
  ...variant,
  primaryBarcode,
  barcode: primaryBarcode ?? variant.systemBarcode,
  aliasBarcodes,
  attributes: variant.attributes.map((one) => ({ ...one, id: valueIdOf(c.var, one) })),
  barcodes: aliasBarcodes.map((code) => ({ kind: "ALIAS", code })),
  prices: variant.prices.map((price) => priceRow(c, price)),
  assets: imageAssetIds.map((assetId) => ({ assetId, type: "IMAGE" })),
  inventories: stock,
  storageLocations: storageLocationsOf(c.var, variant.id),
});

/** Builds the product object for replies. It is the same for a single product and in the product list. */
export function showProduct(c: Ctx, product: Product) {
  const { categories, units } = catalogOf(c.var);
  // The fields named here are reshaped or dropped below; the rest go out unchanged through
  // `fields`.
  const { categoryIds, unitId, picture, images, variants, base, ...fields } = product;
  const drawn = picture
    ? [{ assetId: pictureAssetId(picture), imageType: "PRODUCT", imageTitle: null, isActive: true }]
    : [];
  // A `base` is shown first and as the only default variant, so `isDefault` is cleared on the
  // others. `sortOrder` is counted anew across drawing and photos: a drawing and two photos get 0,
  // 1 and 2.
  return {
    ...fields,
    infiniteInventory: variants.every((one) => one.infiniteInventory),
    presetId: variantWordsOf(c.var).presets.find((one) => one.productIds.includes(product.id))?.id ?? null,
    presetDetached: null,
    prices: [],
    barcode: null,
    barcodes: [],
    catalogPrice: catalogPrice(c, product),
    categories: categories
      .filter((one) => categoryIds.includes(one.id))
      .map(({ id, name }) => ({ id, name })),
    unit: units.find((one) => one.id === unitId) ?? null,
    assets: [...drawn, ...images].map((link, sortOrder) => ({
      ...link,
      sortOrder,
      asset: assetOf(c, link.assetId),
    })),
    imageUrl: picture && pictureUrl(c, picture),
    variants: base
      ? [base, ...variants.map((one) => ({ ...one, isDefault: false }))].map((one) => showVariant(c, one))
      : variants.map((one) => showVariant(c, one)),
  };
}
