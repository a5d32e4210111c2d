/*
 * Turns a saved product into the starting values of the product form. The default variant is
 * treated as the product itself: it supplies the stock and sale kind and is left out of the
 * variant list, while the other variants become drafts. Missing values are replaced with defaults
 * where the form expects a value.
 */
import { defaultVariantOf, type NormalizedProduct } from "@/domain/catalog/product-record";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { pickPriceRow, priceFigures } from "./price-plan";
import type { ProductFormInitialData } from "./save-payload";
import { extractVariantTitle, type VariantDraft } from "./variant-drafts";

/** Converts a product's record to the data that the form is filled with. */
export function buildInitialData(
  product: NormalizedProduct,
  businessCurrencyCode: string,
): ProductFormInitialData {
  // The filter below removes this variant by identity, not by id, so it has to be the very object
  // in `product.variants`. If there is none, all variants are kept as drafts.
  const ownVariant = defaultVariantOf(product);
  const { nationalIdType } = product;
  // For unlimited stock the product's own flag wins over the variant's, even when it is false. One
  // inventory row above zero is enough for `isInStock`: quantities of "0" and "2.5" give true.
  return {
    id: product.id,
    name: product.name,
    description: product.description ?? "",
    active: product.active ?? true,
    infiniteInventory: product.infiniteInventory ?? ownVariant?.infiniteInventory ?? false,
    isInStock: ownVariant?.inventories?.some(({ quantity }) => Number(quantity) > 0) ?? false,
    taxCategoryId: product.taxCategoryId ?? null,
    nationalId: product.nationalId ?? "",
    nationalIdType: nationalIdType === "GOODS" || nationalIdType === "SERVICE" ? nationalIdType : null,
    presetId: product.presetId ?? null,
    presetDetached: product.presetDetached === true,
    assets: product.assets,
    barcode: product.barcode,
    barcodes: product.barcodes,
    categories: product.categories ?? [],
    prices: product.prices,
    unit: product.unit,
    saleKind: ownVariant?.saleKind ?? "BOTH",
    variants: (product.variants ?? [])
      .filter((variant) => variant !== ownVariant)
      .map((variant) => toVariantDraft(variant, businessCurrencyCode)),
    specs: product.specs ?? [],
  };
}

type SavedVariant = NonNullable<NormalizedProduct["variants"]>[number];

function toVariantDraft(variant: SavedVariant, businessCurrencyCode: string): VariantDraft {
  const { title, isSimple } = extractVariantTitle(variant.attributes);
  // Without figures, the price, currency and discount stay undefined instead of becoming 0.
  const figures = priceFigures(pickPriceRow(variant.prices, businessCurrencyCode));
  // A barcode equal to the system's own is not shown as one the user entered. With `barcode` and
  // `systemBarcode` both "200" and no `primaryBarcode`, the draft's barcode is empty.
  const ownBarcode = variant.barcode === variant.systemBarcode ? "" : variant.barcode;
  // An attribute without a key id, key name or value is dropped. If none is left, the draft does
  // not count as attribute-based.
  const attributes = isSimple
    ? undefined
    : variant.attributes?.flatMap(({ id, keyId, key, value }) =>
        (keyId ?? key?.id) && key?.name && value
          ? [
              {
                keyId: keyId ?? key.id,
                keyName: key.name,
                keyDisplayName: key.displayName ?? null,
                valueId: id,
                value,
              },
            ]
          : [],
      );
  // A missing `active` counts as active, and an asset without a type counts as an image.
  return {
    id: variant.id,
    localId: `variant-${variant.id}`,
    // Variants without attributes have no title. There may be several, so the id tells them apart.
    title: title || `تنوع ${toPersianNumber(variant.id)}`,
    price: figures?.price,
    currencyId: figures?.currencyId,
    discountPercent: figures?.discountPercent,
    barcode: variant.primaryBarcode ?? ownBarcode ?? "",
    active: variant.active !== false,
    infiniteInventory: variant.infiniteInventory,
    saleKind: variant.saleKind ?? "BOTH",
    imageAssetIds: variant.assets
      ?.filter(({ type }) => !type || type === "IMAGE")
      .map(({ assetId }) => assetId),
    attributes,
    isAttributeBased: Boolean(attributes?.length),
  };
}
