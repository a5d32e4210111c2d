/*
 * Converts between a `VariantDraft` and the state of the variant editor. `openEditorForm` fills
 * the form, `identityProblem` tells whether the title or the attribute values are complete, and
 * `editedVariant` merges the form back into the draft. The chosen values are kept apart from their
 * keys and are found again through `valueSlot`, so all three functions must use it for the lookup.
 */
import type { SaleKind } from "@/domain/catalog/product-record";
import {
  createLocalVariantId,
  generateVariantTitleFromAttributes,
  getVariantInventoryRows,
  type VariantDraft,
  type VariantInventoryRow,
} from "../product-form/variant-drafts";
import { attributeKeyIdentity } from "./selection";
import type { AttributeKey } from "./types";
import { ownBranchId } from "./use-variant-branch";

type ChosenValue = { value: string; valueId?: number };

/** The contents of the variant editor. */
export type EditorForm = {
  isAttributeBased: boolean;
  title: string;
  keys: AttributeKey[];
  /** The chosen values, by the `valueSlot` of their attribute key. */
  values: Record<string, ChosenValue | undefined>;
  price?: number;
  priceCleared?: boolean;
  discountPercent?: number;
  barcode: string;
  active: boolean;
  saleKind: SaleKind;
  infiniteInventory: boolean;
  rows: VariantInventoryRow[];
  /** Null until a branch is chosen, which is not necessary if there is only one. */
  branchId: number | null;
  imageAssetIds: string[];
};

/**
 * Passes the name along with the id, because unsaved keys all have the id 0 and differ only by
 * name.
 */
export const valueSlot = ({ id, name }: AttributeKey) => attributeKeyIdentity({ keyId: id, keyName: name });

export function openEditorForm(variant: VariantDraft | undefined): EditorForm {
  // A missing key id becomes 0, which `useAttributeValues` treats as a key that is not saved yet.
  const attributes = (variant?.attributes ?? []).map(
    ({ keyId, keyName, keyDisplayName, value, valueId }) => ({
      key: { id: keyId ?? 0, name: keyName, displayName: keyDisplayName },
      chosen: { value, valueId },
    }),
  );
  // A new variant starts out with attributes, but an existing one without the flag is taken to
  // have a plain title. The other defaults apply to a new variant and to fields that the draft
  // lacks.
  return {
    isAttributeBased: variant ? (variant.isAttributeBased ?? false) : true,
    title: variant?.title ?? "",
    keys: attributes.map(({ key }) => key),
    values: Object.fromEntries(attributes.map(({ key, chosen }) => [valueSlot(key), chosen])),
    price: variant?.price,
    priceCleared: variant?.priceCleared,
    discountPercent: variant?.discountPercent,
    barcode: variant?.barcode ?? "",
    active: variant?.active ?? true,
    saleKind: variant?.saleKind ?? "BOTH",
    infiniteInventory: variant?.infiniteInventory === true,
    rows: variant ? getVariantInventoryRows(variant) : [],
    branchId: (variant && ownBranchId(variant)) ?? null,
    imageAssetIds: variant?.imageAssetIds ?? [],
  };
}

/**
 * Returns the text to show, or undefined if the variant can be identified.
 */
export function identityProblem(form: EditorForm): string | undefined {
  if (!form.isAttributeBased) return form.title.trim() ? undefined : "عنوان تنوع را وارد کنید";
  // The length is tested separately because `every` is true for an empty list. An empty text
  // counts as not chosen.
  const isComplete = form.keys.length > 0 && form.keys.every((key) => form.values[valueSlot(key)]?.value);
  return isComplete ? undefined : "مقدار همهٔ ویژگی‌ها را انتخاب کنید";
}

/** Returns the variant with the form's changes, or a new variant. Fields that are not in the form are unchanged. */
export function editedVariant(
  form: EditorForm,
  variant: VariantDraft | undefined,
  branchId: number | null,
): VariantDraft {
  const { isAttributeBased, keys, values, rows } = form;
  // Without attributes this is undefined, which overwrites those that the variant had before it
  // was switched to a plain title.
  const attributes = isAttributeBased
    ? keys.map((key) => ({
        keyId: key.id,
        keyName: key.name,
        keyDisplayName: key.displayName,
        value: values[valueSlot(key)]?.value ?? "",
        valueId: values[valueSlot(key)]?.valueId,
      }))
    : undefined;
  // The three single-branch fields at the end mirror this row, and are all undefined if the branch
  // has none. The branch comes in as a parameter because `form.branchId` may still be null when
  // there is only one.
  const row = rows.find((one) => one.branchId === branchId);
  // The old variant is spread first so that the form's fields replace its own. An undefined field
  // replaces too: if the price was emptied in the form, the old price does not survive.
  return {
    ...variant,
    localId: variant?.localId ?? createLocalVariantId(),
    title: isAttributeBased ? generateVariantTitleFromAttributes(attributes) : form.title.trim(),
    isAttributeBased,
    attributes,
    price: form.price,
    priceCleared: form.priceCleared,
    discountPercent: form.discountPercent,
    barcode: form.barcode.trim(),
    active: form.active,
    saleKind: form.saleKind,
    infiniteInventory: form.infiniteInventory,
    imageAssetIds: form.imageAssetIds,
    branchInventories: rows,
    inventoryBranchId: row?.branchId,
    inventoryQuantity: row?.quantity,
    inventoryBaseline: row?.baseline,
  };
}
