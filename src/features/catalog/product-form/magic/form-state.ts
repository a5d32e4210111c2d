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
import { getVariantInventoryRows, type VariantDraft, type VariantInventoryRow } from "../variant-drafts";

type Form = Pick<ProductFormState, "values" | "stock" | "defaultCurrencyId">;

/** The form as magic reads it. */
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
    inventoryQuantity: variants.length === 0 && stock.isKnown ? stock.quantity : undefined,
    inventoryBranchId: stock.branchId ?? undefined,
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

/** The form with what was accepted. A proposal that empties a field leaves the field's own kind of nothing. */
export function withMagicState(
  values: ProductFormValues,
  { before, next, rows, product }: Applied,
): ProductFormValues {
  const discountPercent = next.discountPercent ?? 0;
  const isPriced = rows.some(({ kind, field }) => kind === "product" && field === "price");
  const changed = withMagicPreset(withMagicStock(values, before, next), before, next, product);
  return {
    ...changed,
    title: next.title ?? "",
    description: next.description ?? "",
    barcode: next.barcode ?? "",
    productStatus:
      next.active === before.active ? values.productStatus : next.active === false ? "draft" : "active",
    saleKind: next.saleKind ?? "BOTH",
    ...(isPriced ? { price: next.price ?? 0, priceSet: true } : {}),
    // A price that was never set stays in no currency, until the proposal brings one.
    currencyId:
      isPriced || next.currencyId !== before.currencyId
        ? next.currencyId || values.currencyId
        : values.currencyId,
    ...(discountPercent === before.discountPercent
      ? {}
      : { discountPercent, hasDiscount: discountPercent > 0 }),
    categoryIds: next.categoryIds ?? [],
    unitId: next.unitId ?? values.unitId,
    taxCategoryId: next.taxCategoryId ?? null,
    nationalId: next.nationalId ?? "",
    nationalIdType: next.nationalIdType ?? null,
    specs: next.specs,
    variants: next.variants,
    images: next.images,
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
  return { ...values, branchId, stock: quantity == null ? null : { branchId, quantity, baseline } };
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
  // The base price would keep its number and change its worth.
  return presetId !== null && next.currencyId !== before.currencyId
    ? withPreset(values, preset, next.currencyId ?? undefined)
    : { ...values, preset };
}

/** Quantities that were accepted, with what their branch held a moment ago; the save sends the difference. */
export function withLoadedStock(
  next: MagicFormState,
  loaded: MagicFormState,
  rows: readonly MagicReviewRow[],
): MagicFormState {
  const isStocked = ({ localId }: VariantDraft) =>
    rows.some(
      ({ variantId, field }) =>
        variantId === localId && (field === "inventoryQuantity" || field === "inventoryBranchId"),
    );
  return {
    ...next,
    inventoryBaseline: loaded.inventoryBaseline,
    variants: next.variants.map((variant) => {
      if (!isStocked(variant)) return variant;
      const { inventoryBaseline } = loaded.variants.find(({ localId }) => localId === variant.localId) ?? {};
      return withBranchRow({ ...variant, inventoryBaseline });
    }),
  };
}

/** The save reads the list of branches where there is one. */
function withBranchRow(variant: VariantDraft): VariantDraft {
  const { inventoryBranchId: branchId, inventoryQuantity: quantity, inventoryBaseline: baseline } = variant;
  if (!variant.branchInventories || branchId === undefined) return variant;
  const row: VariantInventoryRow = { branchId, quantity, baseline };
  const others = getVariantInventoryRows(variant).filter((one) => one.branchId !== branchId);
  return { ...variant, branchInventories: [...others, row] };
}
