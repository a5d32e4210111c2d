import type { SaleKind } from "@/domain/catalog/product-record";
import {
  hasVariantPricingChanged,
  sharedDiscountOf,
  sharedPricingOf,
  updateVariantPricingDefaults,
} from "../variants/pricing-defaults";
import {
  type DraftImage,
  type DraftImageReplacement,
  loadDraftImages,
  normalizeDraftImageOrder,
  replaceDraftImageAsset,
} from "./draft-images";
import { type PriceFigures, pickPriceRow, priceFigures } from "./price-plan";
import type { NationalIdType, ProductFormInitialData } from "./save-payload";
import type { SpecInput } from "./specs";
import type { VariantDraft } from "./variant-drafts";

/**
 * Stock typed for a branch; `branchId` is null if no branch was chosen yet. `baseline` is the branch's stock when the
 * quantity was typed.
 */
export type StockEntry = { branchId: number | null; quantity: number; baseline?: number };

/** The current values of the form. Images that are not uploaded yet are in `useAssetStore`. */
export type ProductFormValues = {
  title: string;
  description: string;
  productStatus: "active" | "draft";
  saleKind: SaleKind;
  categoryIds: number[];
  images: DraftImage[];
  /** The main barcode. The others are in `useBarcodeStore` until the product is saved. */
  barcode: string;
  price: number;
  /** Distinguishes a price of 0 from no price. */
  priceSet: boolean;
  /** 0 for the business currency. */
  currencyId: number;
  discountPercent: number;
  hasDiscount: boolean;
  /** 0 for none. */
  unitId: number;
  variants: VariantDraft[];
  infiniteInventory: boolean;
  specs: SpecInput[];
  taxCategoryId: number | null;
  nationalId: string;
  nationalIdType: NationalIdType | null;
  /** Null if the user has not chosen a branch. If the business has only one branch, no choice is needed. */
  branchId: number | null;
  /** At most one entry for each branch. */
  stock: StockEntry[];
  preset: PresetChoice;
};

/** The changes in the form that decide which variant preset, if any, the product is linked to after the save. */
export type PresetChoice = {
  appliedId?: number;
  isPricingEdited: boolean;
  isCurrencyChanged: boolean;
  /** True if saving the form detaches the product from the preset that it was linked to before. */
  isDetached: boolean;
};

const NO_PRESET: PresetChoice = { isPricingEdited: false, isCurrencyChanged: false, isDetached: false };

export const newProductValues = (barcode = ""): ProductFormValues => ({
  title: "",
  description: "",
  productStatus: "active",
  saleKind: "BOTH",
  categoryIds: [],
  images: [],
  barcode: barcode.trim(),
  price: 0,
  priceSet: false,
  currencyId: 0,
  discountPercent: 0,
  hasDiscount: false,
  unitId: 0,
  variants: [],
  infiniteInventory: false,
  specs: [],
  taxCategoryId: null,
  nationalId: "",
  nationalIdType: null,
  branchId: null,
  stock: [],
  preset: NO_PRESET,
});

/**
 * Returns the saved price and discount of the product itself. If all active variants have the same discount, that one
 * replaces the product's: it is the one that customers get, so the form must show it for the user to change or remove.
 */
export function savedBasePricing(
  { prices, variants }: Pick<ProductFormInitialData, "prices" | "variants">,
  businessCurrencyCode: string,
): PriceFigures | undefined {
  const figures = priceFigures(pickPriceRow(prices, businessCurrencyCode));
  const discountPercent = sharedDiscountOf(variants);
  return discountPercent === undefined ? figures : { ...figures, discountPercent };
}

export function valuesOfProduct(
  product: ProductFormInitialData,
  businessCurrencyCode: string,
): ProductFormValues {
  const figures = savedBasePricing(product, businessCurrencyCode);
  const discountPercent = Math.max(0, figures?.discountPercent ?? 0);
  return {
    ...newProductValues(product.barcode ?? ""),
    title: product.name,
    description: product.description,
    productStatus: product.active ? "active" : "draft",
    saleKind: product.saleKind,
    categoryIds: product.categories.map(({ id }) => id),
    images: loadDraftImages(product.assets),
    price: figures?.price ?? 0,
    priceSet: figures?.price !== undefined,
    currencyId: figures?.currencyId ?? 0,
    discountPercent,
    hasDiscount: discountPercent > 0,
    unitId: product.unit?.id ?? 0,
    variants: product.variants,
    infiniteInventory: product.infiniteInventory,
    specs: product.specs,
    taxCategoryId: product.taxCategoryId,
    nationalId: product.nationalId,
    nationalIdType: product.nationalIdType,
  };
}

/** Returns the barcodes of a saved product, without the main one. */
export const furtherBarcodesOf = ({ barcode, barcodes }: ProductFormInitialData) =>
  barcodes.map(({ value }) => value).filter((value) => value && value !== barcode?.trim());

/** Adds an entry, or replaces the one for the same branch. */
export const withStock = (stock: readonly StockEntry[], entry: StockEntry): StockEntry[] => [
  ...stock.filter(({ branchId }) => branchId !== entry.branchId),
  entry,
];

type Pricing = Pick<ProductFormValues, "price" | "priceSet" | "discountPercent" | "hasDiscount">;

/** Returns the base price, or undefined if there is none. A price of 0 counts only if `priceSet` is true. */
export const basePriceOf = ({ price, priceSet }: Pick<Pricing, "price" | "priceSet">) =>
  price > 0 || priceSet ? price : undefined;
export const baseDiscountOf = ({ discountPercent, hasDiscount }: Omit<Pricing, "price" | "priceSet">) =>
  hasDiscount ? discountPercent : 0;
export const basePricingOf = (values: Pricing) => ({
  price: basePriceOf(values),
  discountPercent: baseDiscountOf(values),
});

/**
 * Changes the base price or discount. A variant gets the new value too if it had the old one, or none of its own, when
 * the price sheet opened. `opened` is the form at that time. The current form cannot be used instead: while the user
 * types "120000", the base price is briefly 12000, and a variant with its own price of 12000 must not change with it.
 */
export function withBasePricing(
  values: ProductFormValues,
  opened: ProductFormValues,
  change: Partial<Pricing>,
): ProductFormValues {
  const next = { ...values, ...change };
  const priced = updateVariantPricingDefaults(opened.variants, basePricingOf(opened), basePricingOf(next));
  return {
    ...next,
    variants: values.variants.map((variant, index) => {
      const figures = priced[index];
      if (figures?.localId !== variant.localId) return variant;
      const { price, discountPercent, priceCleared, currencyId } = figures;
      const tookBasePrice = opened.variants[index].price === undefined && price !== undefined;
      return {
        // Change only the price fields, because the variant's images may have changed since the sheet was opened.
        ...variant,
        price,
        discountPercent,
        priceCleared,
        // The base price is in the product's currency, whatever currency the variant had before.
        currencyId: tookBasePrice ? undefined : currencyId,
      };
    }),
    preset: { ...values.preset, isPricingEdited: true },
  };
}

/**
 * Copies the variants' discount to the product if all active variants have the same one, and their price if they (at
 * least two) also have the same price, in the product's currency. Copies no price to a product without one, and nothing
 * if no active variant was added or repriced since `before`. The user sees the copied values in the form and can change
 * them there, for all variants.
 */
export function withSharedPricing(
  values: ProductFormValues,
  before: readonly VariantDraft[],
  productCurrencyId: number | undefined,
): ProductFormValues {
  const isNew = values.variants.some((one) => {
    const earlier = before.find(({ localId }) => localId === one.localId);
    return one.active && (!earlier || hasVariantPricingChanged(one, earlier));
  });
  if (!isNew) return values;
  const { price = values.price } = sharedPricingOf(values.variants, productCurrencyId) ?? {};
  const discountPercent = sharedDiscountOf(values.variants) ?? baseDiscountOf(values);
  return {
    ...values,
    price: basePriceOf(values) === undefined ? values.price : price,
    discountPercent,
    hasDiscount: discountPercent > 0,
  };
}

export const withCurrency = (values: ProductFormValues, currencyId: number): ProductFormValues => ({
  ...values,
  currencyId,
  preset: {
    ...values.preset,
    isCurrencyChanged: values.preset.isCurrencyChanged || currencyId !== values.currencyId,
  },
});

/**
 * Sets the preset. If it has prices, `currencyId` is their currency, and the base price and discount are cleared,
 * because the variants have their own. Otherwise `currencyId` is undefined, and the base price applies to the variants.
 * The product is then not linked to the preset: its next price change could otherwise reach all products of the preset.
 */
export const withPreset = (
  values: ProductFormValues,
  preset: Partial<PresetChoice>,
  currencyId: number | undefined,
): ProductFormValues => ({
  ...values,
  ...(currencyId !== undefined && {
    currencyId,
    price: 0,
    priceSet: false,
    hasDiscount: false,
    discountPercent: 0,
  }),
  preset: { ...NO_PRESET, ...preset, appliedId: currencyId === undefined ? undefined : preset.appliedId },
});

export const isLinkedToPreset = (product: Pick<ProductFormInitialData, "presetId" | "presetDetached">) =>
  product.presetId !== null && !product.presetDetached;

/** Returns the id of the preset that the product will be linked to once the form is saved, or null. */
export function linkedPresetIdOf(
  { preset }: ProductFormValues,
  product: ProductFormInitialData | undefined,
): number | null {
  if (preset.appliedId !== undefined) return preset.appliedId;
  return product && !preset.isDetached && isLinkedToPreset(product) ? product.presetId : null;
}

/** Whether the currency, the base price or discount, or the price or discount of a saved variant has changed. */
export function hasPricingChanged(values: ProductFormValues, saved: ProductFormValues): boolean {
  if (values.currencyId !== saved.currencyId) return true;
  if (hasVariantPricingChanged(basePricingOf(values), basePricingOf(saved))) return true;
  return values.variants.some((variant) => {
    const before = saved.variants.find((one) => one.id !== undefined && one.id === variant.id);
    return before !== undefined && hasVariantPricingChanged(variant, before);
  });
}

/** Removes an image from the product, and from its variants, which can only show images of the product. */
export const withoutImage = (values: ProductFormValues, assetId: string): ProductFormValues => ({
  ...values,
  images: normalizeDraftImageOrder(values.images.filter((image) => image.assetId !== assetId)),
  variants: withVariantImages(values.variants, assetId, []),
});

/** Replaces an image with its edited version, in the variants too. */
export const withReplacedImage = (
  values: ProductFormValues,
  replacement: DraftImageReplacement,
): ProductFormValues => ({
  ...values,
  images: replaceDraftImageAsset(values.images, replacement),
  variants: withVariantImages(values.variants, replacement.previousAssetId, [replacement.outputAssetId]),
});

const withVariantImages = (variants: VariantDraft[], assetId: string, instead: string[]) =>
  variants.map((variant) =>
    variant.imageAssetIds?.includes(assetId)
      ? {
          ...variant,
          imageAssetIds: variant.imageAssetIds.flatMap((id) => (id === assetId ? instead : [id])),
        }
      : variant,
  );
