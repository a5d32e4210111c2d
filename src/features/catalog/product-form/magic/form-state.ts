import type { MagicFormState, MagicReviewRow } from "../../magic/review/types";
import {
  baseDiscountOf,
  basePriceOf,
  isLinkedToPreset,
  linkedPresetIdOf,
  type ProductFormValues,
  withPreset,
} from "../form-values";
import type { ProductFormInitialData } from "../save-payload";
import type { ProductFormState } from "../use-product-form";
import {
  getVariantInventoryRows,
  hasActiveVariant,
  type VariantDraft,
  type VariantInventoryRow,
} from "../variant-drafts";

type Form = Pick<ProductFormState, "values" | "stock" | "defaultCurrencyId">;

/** Converts the form's values to the format that "magic", the AI completion, works with. */
export function magicStateOf(
  { values, stock, defaultCurrencyId = 0 }: Form,
  aliasBarcodes: string[],
  product: ProductFormInitialData | undefined,
): MagicFormState {
  const { title, description, barcode, saleKind, categoryIds, variants, specs, images } = values;
  const { taxCategoryId, nationalId, nationalIdType } = values;
  return {
    title,
    description,
    barcode,
    aliasBarcodes,
    active: values.productStatus === "active",
    saleKind,
    price: basePriceOf(values),
    // An unpriced product will be priced in the currency of the business.
    currencyId: values.currencyId || defaultCurrencyId,
    discountPercent: baseDiscountOf(values),
    categoryIds,
    unitId: values.unitId || undefined,
    inventoryQuantity: !hasActiveVariant(variants) && stock.isKnown ? stock.quantity : undefined,
    inventoryBranchId: stock.branchId ?? undefined,
    inventoryBaseline: stock.baseline,
    taxCategoryId,
    nationalId,
    nationalIdType,
    presetId: linkedPresetIdOf(values, product),
    variants,
    specs,
    images,
  };
}

type Applied = {
  before: MagicFormState;
  next: MagicFormState;
  rows: readonly MagicReviewRow[];
  product: ProductFormInitialData | undefined;
};

/**
 * Returns the form with the accepted proposals. All other fields keep their current values, except that a preset in
 * another currency clears the base price and discount. A field that a proposal clears gets its empty or default value,
 * such as "" or "BOTH". The unit and the currency cannot be cleared.
 */
export function withMagicState(
  values: ProductFormValues,
  { before, next, rows, product }: Applied,
): ProductFormValues {
  const take = <Value>(field: keyof MagicFormState, value: Value, held: Value) =>
    next[field] === before[field] ? held : value;
  const changed = withMagicPreset(withMagicStock(values, before, next), before, next, product);
  const isPriced = rows.some(({ kind, field }) => kind === "product" && field === "price");
  const discountPercent = next.discountPercent ?? 0;
  return {
    ...changed,
    title: take("title", next.title ?? "", values.title),
    description: take("description", next.description ?? "", values.description),
    barcode: take("barcode", next.barcode ?? "", values.barcode),
    productStatus: take("active", next.active === false ? "draft" : "active", values.productStatus),
    saleKind: take("saleKind", next.saleKind ?? "BOTH", values.saleKind),
    ...(isPriced ? { price: next.price ?? 0, priceSet: true } : {}),
    // If no currency was chosen (0), it stays that way until a proposal sets a price or a currency.
    currencyId: isPriced
      ? next.currencyId || values.currencyId
      : take("currencyId", next.currencyId || values.currencyId, values.currencyId),
    discountPercent: take("discountPercent", discountPercent, changed.discountPercent),
    hasDiscount: take("discountPercent", discountPercent > 0, changed.hasDiscount),
    categoryIds: take("categoryIds", next.categoryIds ?? [], values.categoryIds),
    unitId: take("unitId", next.unitId ?? values.unitId, values.unitId),
    taxCategoryId: take("taxCategoryId", next.taxCategoryId ?? null, values.taxCategoryId),
    nationalId: take("nationalId", next.nationalId ?? "", values.nationalId),
    nationalIdType: take("nationalIdType", next.nationalIdType ?? null, values.nationalIdType),
    specs: take("specs", next.specs, values.specs),
    variants: take("variants", next.variants, values.variants),
    images: take("images", next.images, values.images),
  };
}

function withMagicStock(
  values: ProductFormValues,
  before: MagicFormState,
  next: MagicFormState,
): ProductFormValues {
  const { inventoryQuantity: quantity, inventoryBaseline: baseline } = next;
  const branchId = next.inventoryBranchId ?? null;
  const isChanged =
    quantity !== before.inventoryQuantity || next.inventoryBranchId !== before.inventoryBranchId;
  if (!isChanged) return values;
  const stock = values.stock.filter((entry) => entry.branchId !== branchId);
  return {
    ...values,
    branchId,
    stock: quantity == null ? stock : [...stock, { branchId, quantity, baseline }],
  };
}

function withMagicPreset(
  values: ProductFormValues,
  before: MagicFormState,
  next: MagicFormState,
  product: ProductFormInitialData | undefined,
): ProductFormValues {
  const { presetId } = next;
  if (presetId === before.presetId) return values;
  const isDetached =
    product !== undefined &&
    (presetId === null
      ? product.presetId !== null
      : isLinkedToPreset(product) && product.presetId !== presetId);
  const preset = { ...values.preset, appliedId: presetId ?? undefined, isDetached };
  // In another currency, the same number would be another price, so `withPreset` clears the base price.
  return presetId !== null && next.currencyId !== before.currencyId
    ? withPreset(values, preset, next.currencyId ?? undefined)
    : { ...values, preset };
}

/** Sets the branch's current stock as the baseline of each accepted quantity, as the save sends only the difference. */
export function withLoadedStock(
  next: MagicFormState,
  loaded: MagicFormState,
  rows: readonly MagicReviewRow[],
): MagicFormState {
  const stocked = rows.filter(({ field }) => field === "inventoryQuantity" || field === "inventoryBranchId");
  const withStock = (variant: VariantDraft) => {
    if (!stocked.some(({ variantId }) => variantId === variant.localId)) return variant;
    const { inventoryBaseline } = loaded.variants.find(({ localId }) => localId === variant.localId) ?? {};
    return withBranchRow({ ...variant, inventoryBaseline });
  };
  return {
    ...next,
    inventoryBaseline: loaded.inventoryBaseline,
    variants: stocked.length > 0 ? next.variants.map(withStock) : next.variants,
  };
}

/** Copies the quantity to `branchInventories`, because the save reads only this list if the variant has it. */
function withBranchRow(variant: VariantDraft): VariantDraft {
  const { inventoryBranchId: branchId, inventoryQuantity: quantity, inventoryBaseline: baseline } = variant;
  if (!variant.branchInventories || branchId === undefined) return variant;
  const row: VariantInventoryRow = { branchId, quantity, baseline };
  const others = getVariantInventoryRows(variant).filter((one) => one.branchId !== branchId);
  return { ...variant, branchInventories: [...others, row] };
}
