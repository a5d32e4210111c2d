/*
 * Turns proposed variant changes into review rows. `addVariantRows` sorts each change into adding,
 * removing or editing; adding and editing share `addFieldRows`, which compares the change with a
 * fresh draft or with the baseline's variant. Rows look their variant up by `localId` when they
 * are read or written, so they also work on a later form. The order of the changes matters: a
 * price in another currency alters `draft.proposal`, which later changes then build on.
 */
import {
  createEmptyVariant,
  generateVariantTitleFromAttributes,
  type VariantAttribute,
  type VariantDraft,
} from "../../product-form/variant-drafts";
import { fieldError, fieldLabel, NOTHING } from "./field-texts";
import { UNKNOWN_IMAGE } from "./image-rows";
import { addProductRow, currencyOfCode, editedValue } from "./product-rows";
import type { ReviewDraft } from "./review-draft";
import { isSameValue } from "./same-value";
import type { MagicFormState, MagicReviewRow, VariantChange } from "./types";

/**
 * The rows of a variant appear in this order. `as const` keeps the names as literals for
 * `VariantField`, so a new entry must exist in both `VariantChange` and `VariantDraft`.
 */
const FIELDS = [
  ["title", "نام تنوع"],
  ["barcode", "بارکد"],
  ["price", "قیمت"],
  ["discountPercent", "تخفیف"],
  ["active", "وضعیت"],
  ["saleKind", "روش فروش"],
  ["imageAssetIds", "تصاویر تنوع"],
  ["inventoryBranchId", "شعبه موجودی"],
  ["inventoryQuantity", "موجودی"],
] as const;
type VariantField = (typeof FIELDS)[number][0];

const INCOMPLETE_ATTRIBUTE = "نام و مقدار ویژگی تنوع باید مشخص باشد.";
const READ_ONLY = "این تنوع فقط خواندنی است و قابل تغییر نیست.";
/** The values of fields that a proposal has cleared. Fields not listed here become undefined. */
const EMPTIED: Partial<VariantDraft> = { barcode: "", saleKind: "BOTH", active: true, imageAssetIds: [] };

const groupOf = (title: string) => `تنوع ${title || "جدید"}`;
const variantIn = ({ variants }: MagicFormState, localId: string) =>
  variants.find((variant) => variant.localId === localId);
/**
 * Copies the form and the one variant, while the others stay the same objects. If no variant has
 * this `localId`, none is changed.
 */
const withVariant = (state: MagicFormState, localId: string, change: Partial<VariantDraft>) => ({
  ...state,
  variants: state.variants.map((one) => (one.localId === localId ? { ...one, ...change } : one)),
});

export function addVariantRows(draft: ReviewDraft) {
  for (const [position, change] of (draft.proposal.variants ?? []).entries()) {
    const { operation = "add", targetLocalId } = change;
    // Collects all matches, because a `localId` that occurs twice is as unusable as one that is
    // missing: both end in an unmatched row.
    const targets = draft.baseline.variants.filter(({ localId }) => localId === targetLocalId);
    // A change without an operation is an addition, whatever its `targetLocalId`. Anything other
    // than "add" and "remove" is treated as an edit.
    if (operation === "add") addNewVariantRows(draft, change);
    else if (targets.length !== 1) addUnmatchedRow(draft, change, position);
    else if (operation === "remove") addRemoveRow(draft, targets[0]);
    else addFieldRows(draft, change, targets[0]);
  }
}

function addNewVariantRows(draft: ReviewDraft, change: VariantChange) {
  const { branches } = draft.lookups;
  const attributes = change.attributes?.length ? attributesOf(draft, change) : undefined;
  // Attributes win over a proposed title, since the title is generated from them. An empty list
  // counts as no attributes, and then the proposed title is used.
  const title = attributes ? generateVariantTitleFromAttributes(attributes) : (change.title?.trim() ?? "");
  // The draft takes only the title, the attributes and a branch if there is just one to choose.
  // Price, barcode and the rest follow as rows of their own, so the user can leave them out.
  const added: VariantDraft = {
    ...createEmptyVariant(),
    title,
    attributes,
    isAttributeBased: attributes !== undefined,
    inventoryBranchId: branches.length === 1 ? branches[0].id : undefined,
  };
  // All rows of the new variant address it by this id, and `write` appends this very draft, so it
  // must not be created a second time.
  const { localId } = added;
  const id = `variant:${localId}:add`;
  draft.add({
    id,
    kind: "variant",
    field: "add",
    variantId: localId,
    group: groupOf(title),
    label: "افزودن تنوع",
    currentLabel: "وجود ندارد",
    proposedLabel: title || "نام تنوع مشخص نیست",
    error: title
      ? attributes && hasBlankAttribute(attributes)
        ? INCOMPLETE_ATTRIBUTE
        : undefined
      : "برای افزودن تنوع، نام یا ویژگی‌های آن باید مشخص باشد.",
    read: (state) => variantIn(state, localId),
    write: (state) => ({ ...state, variants: [...state.variants, added] }),
  });
  // Passing `id` makes the field rows require the "add" row; without that row, `withVariant` would
  // find nothing to change.
  addFieldRows(draft, change, added, id);
}

function addUnmatchedRow(draft: ReviewDraft, { operation, title }: VariantChange, position: number) {
  draft.add({
    id: `variant:unmatched:${position}`,
    kind: "variant",
    group: "تنوع‌ها",
    label: operation === "remove" ? "حذف تنوع" : "ویرایش تنوع",
    currentLabel: "تنوع مشخص نیست",
    proposedLabel: title || "تنوع پیشنهادی",
    error: "تنوع هدف در فرم مشخص نیست؛ این تغییر را بردارید و درخواست را دقیق‌تر تکرار کنید.",
    // The row exists to show its error, so it has nothing to read and hands the form back
    // unchanged.
    read: () => undefined,
    write: (state) => state,
  });
}

function addRemoveRow(draft: ReviewDraft, { localId, title, readOnly }: VariantDraft) {
  draft.add({
    id: `variant:${localId}:remove`,
    kind: "variant",
    field: "remove",
    variantId: localId,
    group: `تنوع ${title}`,
    label: "حذف تنوع",
    currentLabel: title,
    proposedLabel: "این تنوع از فرم حذف می‌شود",
    destructive: true,
    error: readOnly ? "این تنوع فقط خواندنی است و قابل حذف نیست." : undefined,
    // Reads the whole variant, so that an edit to any of its fields since the request stands
    // against the removal.
    read: (state) => variantIn(state, localId),
    write: (state) => ({ ...state, variants: state.variants.filter((one) => one.localId !== localId) }),
  });
}

/** For a new variant, `addRowId` is the id of the row that adds it, which its other rows require. */
function addFieldRows(draft: ReviewDraft, change: VariantChange, variant: VariantDraft, addRowId?: string) {
  // Comes first, because it settles the currency for the price row and may place the product's
  // currency row ahead of the variant's rows.
  const currencyId = takeCurrency(draft, change);
  // Null attributes are treated like missing ones and clear nothing. An empty list that differs
  // from the held attributes does lead to a row, which then carries an error.
  const attributes = change.attributes ? attributesOf(draft, change, variant) : undefined;
  const changesAttributes = attributes !== undefined && !isSameValue(attributes, variant.attributes);
  const common = {
    kind: "variant",
    variantId: variant.localId,
    group: groupOf(variant.title),
    requires: addRowId ? [addRowId] : [],
  } as const;
  for (const [field, label] of FIELDS) {
    // The "add" row already sets a new variant's title, and changed attributes generate their own,
    // so a separate title row would compete with them.
    if (field === "title" && (addRowId || changesAttributes)) continue;
    const row = fieldRow(draft, change, variant, field, currencyId);
    if (row) draft.add({ ...common, requires: [...common.requires], label, field, ...row });
  }
  // A new variant's attributes are already part of the draft that its "add" row appends.
  if (addRowId || !attributes || !changesAttributes) return;
  draft.add({
    ...common,
    id: `variant:${variant.localId}:attributes`,
    field: "attributes",
    label: "ویژگی‌های تنوع",
    currentLabel: attributesLabel(variant.attributes),
    proposedLabel: attributesLabel(attributes),
    error:
      attributes.length === 0 || hasBlankAttribute(attributes)
        ? INCOMPLETE_ATTRIBUTE
        : variant.readOnly
          ? READ_ONLY
          : undefined,
    // Covers all three values that `write` sets. A title typed since the request would be
    // overwritten by the generated one, so it has to count as an edit too.
    read: (state) => {
      const held = variantIn(state, variant.localId);
      return [held?.attributes, held?.title, held?.isAttributeBased];
    },
    write: (state) =>
      withVariant(state, variant.localId, {
        attributes,
        isAttributeBased: true,
        title: generateVariantTitleFromAttributes(attributes),
      }),
  });
}

type FieldRow = Omit<MagicReviewRow, "kind" | "group" | "label" | "requires">;

function fieldRow(
  { baseline, lookups }: ReviewDraft,
  change: VariantChange,
  variant: VariantDraft,
  field: VariantField,
  currencyId: number | undefined,
): FieldRow | undefined {
  const value = change[field];
  // Only a missing field is skipped. Null goes on and becomes a row that empties the field.
  if (value === undefined) return undefined;
  // A variant's own price may be in another currency than the product's.
  const heldCurrencyId = variant.currencyId || baseline.currencyId;
  // Equal numbers can still be a change. If a variant holds 12 in currency 2 and 12 is proposed in
  // currency 1, the row stays; the same goes for an equal quantity in another branch.
  const isForced =
    (field === "price" && (currencyId !== baseline.currencyId || currencyId !== heldCurrencyId)) ||
    (field === "inventoryQuantity" &&
      change.inventoryBranchId !== undefined &&
      change.inventoryBranchId !== variant.inventoryBranchId);
  if (!isForced && isSameValue(value, variant[field])) return undefined;

  const { localId } = variant;
  const isPrice = field === "price";
  const isStock = field === "inventoryQuantity";
  // `??` keeps a proposed 0 or false and replaces only null: a cleared barcode becomes "", a
  // cleared price undefined. A `currencyId` of 0, which means that none is known, is stored as
  // undefined.
  const written = {
    [field]: value ?? EMPTIED[field],
    // The new price is in the currency that it was proposed in, not in the variant's old one.
    ...(isPrice ? { priceCleared: false, currencyId: currencyId || undefined } : {}),
  };
  return {
    id: `variant:${localId}:${field}`,
    currentLabel: fieldLabel(field, variant[field], { ...baseline, currencyId: heldCurrencyId }, lookups),
    proposedLabel: fieldLabel(
      field,
      value,
      { ...baseline, currencyId: currencyId ?? baseline.currencyId },
      lookups,
    ),
    ...(isPrice ? { money: true, priceCurrencyId: currencyId } : {}),
    error: findFieldError(baseline, variant, field, value) ?? fieldError(field, value, lookups),
    // A variant that the form does not have, such as one still to be added, reads as undefined
    // instead of failing.
    read: (state) => {
      const held = variantIn(state, localId);
      return held && editedValue(held, field);
    },
    // The branch is looked up in the form being written, not in the baseline, so one chosen since
    // the request is used: with none on the variant and 2 in the form, the quantity is stored
    // under branch 2.
    write: (state) => {
      // Stock of a variant without a branch belongs to the form's branch.
      const inventoryBranchId =
        variantIn(state, localId)?.inventoryBranchId ?? state.inventoryBranchId ?? undefined;
      return withVariant(state, localId, isStock ? { ...written, inventoryBranchId } : written);
    },
  };
}

function findFieldError(
  { images }: MagicFormState,
  variant: VariantDraft,
  field: VariantField,
  value: unknown,
): string | undefined {
  // Looks at the baseline's images only. Whether a selected row removes one of them is left to the
  // checks on the whole selection.
  const isKnown = (assetId: unknown) => images.some((image) => image.assetId === assetId);
  if (field === "imageAssetIds" && Array.isArray(value) && !value.every(isKnown)) return UNKNOWN_IMAGE;
  if (variant.readOnly) return READ_ONLY;
  return field === "title" && variant.isAttributeBased
    ? "نام این تنوع از ویژگی‌های آن ساخته می‌شود؛ تغییر رنگ، اندازه یا ویژگی مربوط را پیشنهاد دهید."
    : undefined;
}

/**
 * Returns the currency of a variant's proposed price. New prices must be in the product's currency, so a different
 * currency is also proposed for the product, unless the proposal already changes the product's currency.
 */
function takeCurrency(draft: ReviewDraft, { price, priceCurrency }: VariantChange): number | undefined {
  const { proposal, baseline, lookups } = draft;
  // Not `??`, because null in the proposal clears the product's currency and must not fall back to
  // the baseline's.
  const held = proposal.currencyId === undefined ? baseline.currencyId : proposal.currencyId;
  const currencyId = currencyOfCode(priceCurrency, lookups, held ?? undefined);
  // A currency code without a price changes nothing.
  const isNew = price !== undefined && currencyId !== undefined && currencyId !== baseline.currencyId;
  // If several variants are priced in the new currency, the first adds the product's row. A second
  // row with that id would be marked as a clash.
  if (isNew && !draft.find("product:currencyId")) {
    // Must precede `addProductRow`, which takes the value from `draft.proposal` and adds nothing
    // if it is undefined. Later variants without a code inherit this currency: after one priced in
    // USD, they count as USD too. The copy leaves the caller's proposal as it was.
    draft.proposal = { ...proposal, currencyId };
    addProductRow(draft, "currencyId", currencyId);
  }
  return currencyId;
}

/**
 * Returns the proposed attributes. Attribute keys that the variant or the business already has keep their ids, and so
 * do unchanged values.
 */
function attributesOf(
  { lookups }: ReviewDraft,
  change: VariantChange,
  variant?: VariantDraft,
): VariantAttribute[] {
  return (change.attributes ?? []).map((attribute) => {
    const keyName = attribute.keyName.trim();
    const held = variant?.attributes?.find((one) => one.keyName === keyName);
    const key = lookups.attributeKeys?.find((one) => one.name === keyName);
    // The variant's own key goes before the shop's, and 0 stands for a key that neither has. A
    // changed value drops its `valueId`, which would otherwise still point to the old value.
    return {
      keyId: held?.keyId ?? key?.id ?? 0,
      keyName,
      keyDisplayName: held ? held.keyDisplayName : (key?.displayName ?? attribute.keyDisplayName),
      valueId: held?.value === attribute.value ? held.valueId : undefined,
      value: attribute.value.trim(),
    };
  });
}

/**
 * Proposed names and values arrive here trimmed by `attributesOf`, so spaces alone count as blank.
 */
const hasBlankAttribute = (attributes: VariantAttribute[]) =>
  attributes.some(({ keyName, value }) => !keyName || !value);

const attributesLabel = (attributes: VariantAttribute[] | undefined) =>
  generateVariantTitleFromAttributes(attributes) || NOTHING;
