import type { SaleKind } from "@/domain/catalog/product-record";
import {
  hasVariantPricingChanged,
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
import { pickPriceRow, priceFigures } from "./price-plan";
import type { NationalIdType, ProductFormInitialData } from "./save-payload";
import type { SpecInput } from "./specs";
import type { VariantDraft } from "./variant-drafts";

/** Stock as typed for one branch, or before one was chosen; `baseline` is what the branch held then. */
export type StockEntry = { branchId: number | null; quantity: number; baseline?: number };

/** Everything that can be changed in the form before it is saved. */
export type ProductFormValues = {
  title: string;
  description: string;
  productStatus: "active" | "draft";
  saleKind: SaleKind;
  categoryIds: number[];
  images: DraftImage[];
  /** The main one; the others are gathered beside the form. */
  barcode: string;
  price: number;
  /** A price of 0 is a price too. */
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
  /** The branch that was chosen; the only branch of a shop needs no choice. */
  branchId: number | null;
  /** One entry a branch. */
  stock: StockEntry[];
  preset: PresetChoice;
};

/** What happened to the product's variant preset since the form was opened. */
export type PresetChoice = {
  appliedId?: number;
  isPricingEdited: boolean;
  isCurrencyChanged: boolean;
  /** The product leaves its preset when it is saved. */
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

export function valuesOfProduct(
  product: ProductFormInitialData,
  businessCurrencyCode: string,
): ProductFormValues {
  const figures = priceFigures(pickPriceRow(product.prices, businessCurrencyCode));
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

/** The codes of a saved product beside its main one. */
export const furtherBarcodesOf = ({ barcode, barcodes }: ProductFormInitialData) =>
  barcodes.map(({ value }) => value).filter((value) => value && value !== barcode?.trim());

/** An entry takes the place of the one that its branch had. */
export const withStock = (stock: readonly StockEntry[], entry: StockEntry): StockEntry[] => [
  ...stock.filter(({ branchId }) => branchId !== entry.branchId),
  entry,
];

type Pricing = Pick<ProductFormValues, "price" | "priceSet" | "discountPercent" | "hasDiscount">;

/** Nothing while no price was given. */
export const basePriceOf = ({ price, priceSet }: Pick<Pricing, "price" | "priceSet">) =>
  price > 0 || priceSet ? price : undefined;
export const baseDiscountOf = ({ discountPercent, hasDiscount }: Omit<Pricing, "price" | "priceSet">) =>
  hasDiscount ? discountPercent : 0;
export const basePricingOf = (values: Pricing) => ({
  price: basePriceOf(values),
  discountPercent: baseDiscountOf(values),
});

/**
 * A new base price or discount; variants that had the old one follow. `opened` is the form as the price sheet found
 * it: while "120000" is typed, a variant at 12000 must not be taken for one that follows.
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
        // Only its figures are set: its pictures may have changed since the sheet was opened.
        ...variant,
        price,
        discountPercent,
        priceCleared,
        // The price counts in the product's currency, whatever the variant was priced in before.
        currencyId: tookBasePrice ? undefined : currencyId,
      };
    }),
    preset: { ...values.preset, isPricingEdited: true },
  };
}

/** What all variants were given is the product's price and discount too: there it is seen, and taken back. */
export function withSharedPricing(
  values: ProductFormValues,
  before: readonly VariantDraft[],
  productCurrencyId: number | undefined,
): ProductFormValues {
  const shared = sharedPricingOf(values.variants, productCurrencyId);
  if (shared?.price === undefined || basePriceOf(values) === undefined) return values;
  const isNew = values.variants.some((one) => {
    const earlier = before.find(({ localId }) => localId === one.localId);
    return one.active && (!earlier || hasVariantPricingChanged(one, earlier));
  });
  if (!isNew) return values;
  const { price, discountPercent = 0 } = shared;
  return { ...values, price, discountPercent, hasDiscount: discountPercent > 0 };
}

export const withCurrency = (values: ProductFormValues, currencyId: number): ProductFormValues => ({
  ...values,
  currencyId,
  preset: {
    ...values.preset,
    isCurrencyChanged: values.preset.isCurrencyChanged || currencyId !== values.currencyId,
  },
});

/** Variants that come from a preset bring their own prices. */
export const withPreset = (
  values: ProductFormValues,
  preset: Partial<PresetChoice>,
  currencyId: number | undefined,
): ProductFormValues => ({
  ...values,
  currencyId: currencyId ?? values.currencyId,
  price: 0,
  priceSet: false,
  hasDiscount: false,
  discountPercent: 0,
  preset: { ...NO_PRESET, ...preset },
});

export const isLinkedToPreset = (product: Pick<ProductFormInitialData, "presetId" | "presetDetached">) =>
  product.presetId !== null && !product.presetDetached;

/** The preset that the product will have its variants from once the form is saved. */
export function linkedPresetIdOf(
  { preset }: ProductFormValues,
  product: ProductFormInitialData | undefined,
): number | null {
  if (preset.appliedId !== undefined) return preset.appliedId;
  return product && !preset.isDetached && isLinkedToPreset(product) ? product.presetId : null;
}

/** Whether a product that has its prices from a preset now has others. */
export function hasPricingChanged(values: ProductFormValues, saved: ProductFormValues): boolean {
  if (values.currencyId !== saved.currencyId) return true;
  if (hasVariantPricingChanged(basePricingOf(values), basePricingOf(saved))) return true;
  return values.variants.some((variant) => {
    const before = saved.variants.find((one) => one.id !== undefined && one.id === variant.id);
    return before !== undefined && hasVariantPricingChanged(variant, before);
  });
}

/** A variant cannot show a picture that the product no longer has. */
export const withoutImage = (values: ProductFormValues, assetId: string): ProductFormValues => ({
  ...values,
  images: normalizeDraftImageOrder(values.images.filter((image) => image.assetId !== assetId)),
  variants: withVariantImages(values.variants, assetId, []),
});

/** An edited picture takes the place of the one that it was made from, in the variants too. */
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
