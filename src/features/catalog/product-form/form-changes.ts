/*
 * Decides whether the form has unsaved changes by turning the current and the saved state into
 * JSON strings and comparing them. Values are normalised first, so differences such as outer
 * spaces in a title or the order of categories do not count. A field left out of the string can
 * change without being noticed.
 */
import { draftImagesSignature } from "./draft-images";
import { baseDiscountOf, basePriceOf, type ProductFormValues } from "./form-values";
import { normalizeSpecInputs, signatureOf } from "./specs";
import { getVariantInventoryRows, type VariantDraft } from "./variant-drafts";

/**
 * Sorts a copy, because `sort` would otherwise reorder the form's own array. Comparing with `<`
 * puts numbers in numeric order: [10, 9] becomes [9, 10], where the default sort would keep 10
 * first.
 */
const sorted = <T>(list: readonly T[]) => [...list].sort((one, other) => (one < other ? -1 : 1));

/**
 * Gives missing and default values one form, so a draft without `saleKind` equals one with "BOTH".
 * Branch rows without a quantity are dropped, but a quantity of 0 is kept. Rows and attributes are
 * sorted, so their order does not matter; the order of `imageAssetIds` does.
 */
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

/** Returns the form's contents as a string. Unsaved changes make it differ from the string of the saved contents. */
function comparable(values: ProductFormValues, furtherBarcodes: readonly string[], isNew: boolean): string {
  // Without a base price the currency is written as 0, so switching the currency of a saved
  // product that has no price is not a change by itself.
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
    // A new product with only a currency, discount or unit does not count as having unsaved changes.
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

/**
 * Both sides must be built with the same `isNew`, since it decides whether currency, discount and
 * unit are part of the string.
 */
export const hasUnsavedChanges = (now: FormState, saved: FormState, isNew: boolean) =>
  comparable(now.values, now.furtherBarcodes, isNew) !==
  comparable(saved.values, saved.furtherBarcodes, isNew);
