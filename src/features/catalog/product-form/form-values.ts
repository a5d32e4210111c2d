import { defaultVariantOf, type NormalizedProduct, type SaleKind } from "@/domain/catalog/product-record";
import { hasVariantPricingChanged, updateVariantPricingDefaults } from "../variants/pricing-defaults";
import { type DraftImage, draftImagesSignature, loadDraftImages } from "./draft-images";
import { pickPriceRow, priceFigures } from "./price-plan";
import type { NationalIdType, ProductFormInitialData } from "./save-payload";
import { normalizeSpecInputs, type SpecInput, signatureOf } from "./specs";
import { extractVariantTitle, getVariantInventoryRows, type VariantDraft } from "./variant-drafts";

/** Stock as typed for one branch; `baseline` is what the branch held then. */
export type StockEntry = { branchId: number; quantity: number; baseline?: number };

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
  stock: StockEntry | null;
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
  stock: null,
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
  return {
    ...next,
    variants: updateVariantPricingDefaults(opened.variants, basePricingOf(opened), basePricingOf(next)),
    preset: { ...values.preset, isPricingEdited: true },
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

/** Whether a product that has its prices from a preset now has others. */
export function hasPricingChanged(values: ProductFormValues, saved: ProductFormValues): boolean {
  if (values.currencyId !== saved.currencyId) return true;
  if (hasVariantPricingChanged(basePricingOf(values), basePricingOf(saved))) return true;
  return values.variants.some((variant) => {
    const before = saved.variants.find((one) => one.id !== undefined && one.id === variant.id);
    return before !== undefined && hasVariantPricingChanged(variant, before);
  });
}

const sorted = <T>(list: readonly T[]) => [...list].sort((one, other) => (one < other ? -1 : 1));

function comparableVariant(variant: VariantDraft) {
  const { attributes = [], inventoryQuantity, inventoryBranchId } = variant;
  return {
    id: variant.id,
    title: variant.title.trim(),
    price: variant.price ?? null,
    priceCleared: variant.priceCleared === true,
    infiniteInventory: variant.infiniteInventory === true,
    discountPercent: variant.discountPercent ?? null,
    barcode: variant.barcode?.trim() ?? "",
    active: variant.active,
    saleKind: variant.saleKind ?? "BOTH",
    imageAssetIds: variant.imageAssetIds ?? [],
    isAttributeBased: variant.isAttributeBased,
    inventoryQuantity: inventoryQuantity ?? null,
    inventoryBranchId: inventoryBranchId ?? null,
    branchInventories: getVariantInventoryRows(variant)
      .filter(({ quantity }) => quantity !== undefined)
      .map(({ branchId, quantity }) => ({ branchId, quantity }))
      .sort((one, other) => one.branchId - other.branchId),
    attributes: [...attributes]
      .sort((one, other) => (one.keyId ?? 0) - (other.keyId ?? 0))
      .map(({ keyId, keyName, value, valueId }) => [keyId, keyName, value, valueId ?? null]),
  };
}

/** Two forms are equal to the user exactly when these texts are. */
function comparable(values: ProductFormValues, furtherBarcodes: readonly string[], isNew: boolean): string {
  const hasPrice = basePriceOf(values) !== undefined;
  return JSON.stringify([
    values.title.trim(),
    values.description.trim(),
    values.productStatus,
    values.saleKind,
    values.infiniteInventory,
    values.taxCategoryId,
    values.nationalId.trim(),
    values.nationalIdType,
    hasPrice ? values.price : null,
    // A new product without anything else is not worth a question.
    isNew ? null : [hasPrice ? values.currencyId : 0, baseDiscountOf(values), values.unitId],
    values.barcode.trim(),
    sorted(furtherBarcodes),
    sorted(values.categoryIds),
    values.variants.filter((variant) => !variant.readOnly).map(comparableVariant),
    signatureOf(normalizeSpecInputs(values.specs)),
    draftImagesSignature(values.images),
    values.stock,
    values.preset.isDetached,
    values.preset.appliedId ?? null,
  ]);
}

type FormState = { values: ProductFormValues; furtherBarcodes: readonly string[] };

export const hasUnsavedChanges = (now: FormState, saved: FormState, isNew: boolean) =>
  comparable(now.values, now.furtherBarcodes, isNew) !==
  comparable(saved.values, saved.furtherBarcodes, isNew);

/** The product's record as the form starts from it. */
export function buildInitialData(
  product: NormalizedProduct,
  businessCurrencyCode: string,
): ProductFormInitialData {
  const ownVariant = defaultVariantOf(product);
  const { nationalIdType } = product;
  return {
    id: product.id,
    name: product.name,
    description: product.description ?? "",
    active: product.active ?? true,
    infiniteInventory: product.infiniteInventory ?? ownVariant?.infiniteInventory ?? false,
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
  const figures = priceFigures(pickPriceRow(variant.prices, businessCurrencyCode));
  const ownBarcode = variant.barcode === variant.systemBarcode ? "" : variant.barcode;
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
  return {
    id: variant.id,
    localId: `variant-${variant.id}`,
    title,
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
