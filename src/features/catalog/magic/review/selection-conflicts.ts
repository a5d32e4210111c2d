/*
 * Finds conflicts between selected rows and returns them as messages for the user. `findConflicts`
 * runs each function in `CHECKS` over one shared `Selection` and drops the `false` results. The
 * checks compare up to three states of the form: `review.baseline` from the time of the request,
 * `current`, and `final` with the selection applied. The caller has to supply a `final` that
 * matches `selected`, as nothing here derives it.
 */
import { hasActiveVariant, isDeactivated, type VariantDraft } from "../../product-form/variant-drafts";
import type { MagicFormState, MagicReview, MagicReviewRow } from "./types";

type Selection = {
  review: MagicReview;
  selected: MagicReviewRow[];
  /** The form as it is now. `final` is the form with the selected changes. */
  current: MagicFormState;
  final: MagicFormState;
};

/**
 * An entry is a message or `false`, so that a check can be a list of `condition && text`.
 * Conditions must be real booleans, because the filter removes nothing but `false`.
 */
type Check = (selection: Selection) => (string | false)[];

/** Returns what is wrong with the selection as a whole, though each change is valid by itself. */
export const findConflicts = (selection: Selection): string[] =>
  CHECKS.flatMap((check) => check(selection)).filter((text) => text !== false);

/**
 * The test on `kind` is needed because variant rows use the same field names, such as "price".
 */
const fieldRow = ({ selected }: Selection, field: string) =>
  selected.find((row) => row.kind === "product" && row.field === field);
const hasVariantRow = ({ selected }: Selection, { localId }: VariantDraft, field: string) =>
  selected.some((row) => row.variantId === localId && row.field === field);
/**
 * Gives undefined if that form does not have the variant, for example one that the selection adds.
 */
const draftIn = ({ variants }: MagicFormState, { localId }: VariantDraft) =>
  variants.find((variant) => variant.localId === localId);
/**
 * Null and undefined match no branch, so a missing branch fails like an unknown one.
 */
const isBranch = ({ review }: Selection, branchId: number | null | undefined) =>
  review.lookups.branches.some(({ id }) => id === branchId);

/** Whether the row replaces the variants with those of a preset. */
function appliesPreset({ current }: Selection, { kind, write }: MagicReviewRow): boolean {
  if (kind !== "preset") return false;
  // Runs `write` only to inspect its result, which is then dropped. A preset row that leaves the
  // variants alone is recognised by its passing on the very same array, so such a `write` must not
  // copy `variants`.
  const { presetId, variants } = write(current);
  return presetId !== null && variants !== current.variants;
}

/**
 * Variant rows are meant for the variants now in the form, which a full preset would replace. A
 * preset row that keeps the variants, such as one that detaches the product, may go with them.
 */
const checkPreset: Check = (selection) => [
  selection.selected.some((row) => appliesPreset(selection, row)) &&
    selection.selected.some(({ kind }) => kind === "variant") &&
    "اعمال یک الگوی کامل و تغییر جداگانه تنوع‌ها را هم‌زمان انتخاب نکنید.",
];

const checkRemovals: Check = ({ selected }) => {
  // The test for undefined keeps unrelated rows apart: a removed variant has no `imageId`, and
  // neither has a product row, so without it the two would seem to concern the same image.
  const isChangedToo = (key: "variantId" | "imageId") =>
    selected.some(
      (row) =>
        row.field === "remove" &&
        row[key] !== undefined &&
        selected.some((other) => other !== row && other[key] === row[key]),
    );
  return [
    isChangedToo("variantId") && "حذف و ویرایش یک تنوع را هم‌زمان انتخاب نکنید.",
    isChangedToo("imageId") && "حذف و ویرایش یک تصویر را هم‌زمان انتخاب نکنید.",
  ];
};

/**
 * Applies the currency row alone and compares the outcome with `final`. If the row gives 2 but
 * `final` has 1, another selected row has overridden it.
 */
const checkPresetCurrency: Check = (selection) => {
  const { current, final } = selection;
  const row = fieldRow(selection, "currencyId");
  return [
    row !== undefined &&
      row.write(current).currencyId !== final.currencyId &&
      "واحد پول انتخاب‌شده با واحد پول الگوی تنوع سازگار نیست؛ فقط یکی را انتخاب کنید.",
  ];
};

const checkVariants: Check = (selection) => {
  const { selected, current, final } = selection;
  // Only active variants count, so an inactive one may keep a sale kind that contradicts the
  // others.
  const saleKinds = new Set(final.variants.filter(({ active }) => active).map(({ saleKind }) => saleKind));
  // Once a product has active variants, these values are proposed for each variant, not for the
  // product.
  const ownFields = ["price", "inventoryQuantity", "saleKind", "discountPercent"];
  // Removing the last variant is refused only if the form holds a saved one, which is one with an
  // `id`. Clashing sale kinds are reported only if a variant or preset row is selected, so a clash
  // that is already in the form does not block a new title.
  return [
    final.variants.length === 0 &&
      current.variants.some(({ id }) => id !== undefined) &&
      "برای حذف آخرین تنوع، ابتدا یک تنوع جایگزین اضافه کنید.",
    selected.some(({ kind }) => kind === "variant" || kind === "preset") &&
      saleKinds.has("IN_PERSON_ONLY") &&
      saleKinds.has("ONLINE_ONLY") &&
      "تنوع‌های فعال یک محصول نمی‌توانند هم‌زمان «فقط حضوری» و «فقط آنلاین» باشند.",
    hasActiveVariant(final.variants) &&
      ownFields.some((field) => fieldRow(selection, field)) &&
      "برای محصول دارای تنوع، قیمت، تخفیف، موجودی و روش فروش هر تنوع را جداگانه پیشنهاد دهید.",
  ];
};

const checkCurrency: Check = (selection) => {
  const { selected, current, final } = selection;
  // Covers prices of the product and of variants alike: each must be in the currency that the form
  // ends up with. A currency that the shop lacks gives undefined and fails here.
  const strayPrices = selected.filter(
    // A `priceCurrencyId` of 0 is valid: it means that the product has no currency yet.
    ({ field, priceCurrencyId }) =>
      field === "price" && (priceCurrencyId === undefined || priceCurrencyId !== final.currencyId),
  );
  // A new currency would give kept numbers another meaning: 50,000 toman would become 50,000
  // dollars. So prices that stay must be proposed anew, except when a preset replaces the
  // variants.
  const isRestated =
    final.currencyId !== current.currencyId && !selected.some((row) => appliesPreset(selection, row));
  // `!= null` lets a price of 0 count as a price, while a variant without one needs no new price.
  const keptPrices = final.variants.filter(
    (variant) =>
      !isDeactivated(variant) && variant.price != null && !hasVariantRow(selection, variant, "price"),
  );
  return [
    ...strayPrices.map(
      ({ label }) =>
        `واحد پول «${label}» مشخص نیست یا انتخاب نشده است؛ واحد پول مربوط به قیمت را هم انتخاب کنید.`,
    ),
    isRestated &&
      current.price != null &&
      !fieldRow(selection, "price") &&
      !hasActiveVariant(final.variants) &&
      "تغییر واحد پول به قیمت جدید نیاز دارد؛ قیمت و واحد پول را با هم انتخاب کنید.",
    ...keptPrices.map(
      ({ title }) => isRestated && `تغییر واحد پول به قیمت جدید برای «${title}» هم نیاز دارد.`,
    ),
  ];
};

const checkProductStock: Check = (selection) => {
  const { review, current, final } = selection;
  const hasQuantity = fieldRow(selection, "inventoryQuantity") !== undefined;
  const hasBranch = fieldRow(selection, "inventoryBranchId") !== undefined;
  // If the branch was 1 at the request and is 2 now, the proposed quantity was meant for another
  // branch and is refused, unless a branch row is selected too. If it was undefined, choosing one
  // since then is fine. The reverse also holds: a new branch without a new quantity would carry
  // the old branch's number over.
  const [was, is, will] = [review.baseline, current, final].map((state) => state.inventoryBranchId);
  return [
    hasQuantity &&
      final.inventoryQuantity != null &&
      !isBranch(selection, will) &&
      "برای موجودی محصول، شعبه معتبر را در فرم انتخاب کنید یا پیشنهاد شعبه را هم بپذیرید.",
    hasQuantity &&
      !hasBranch &&
      was !== undefined &&
      is !== was &&
      "شعبه موجودی پس از درخواست تغییر کرده است؛ درخواست تازه بدهید.",
    hasBranch &&
      !hasQuantity &&
      will !== is &&
      current.inventoryQuantity != null &&
      "با تغییر شعبه، موجودی تازه همان شعبه را هم انتخاب کنید.",
  ];
};

const checkEachVariant: Check = (selection) => {
  const { review, selected, current, final } = selection;
  // Removing an image can affect a variant that has no selected row, so then all variants are
  // checked. Otherwise only those whose own images change are.
  const removesImage = selected.some(({ kind, field }) => kind === "image" && field === "remove");
  const images = new Set(final.images.map(({ assetId }) => assetId));
  return final.variants.flatMap((variant) => {
    const { title, inventoryBranchId, inventoryQuantity, imageAssetIds = [] } = variant;
    // Both are undefined for a variant that the selection adds, which turns off the comparisons
    // with an earlier branch or quantity.
    const [was, is] = [draftIn(review.baseline, variant), draftIn(current, variant)];
    const hasQuantity = hasVariantRow(selection, variant, "inventoryQuantity");
    const hasBranch = hasVariantRow(selection, variant, "inventoryBranchId");
    return [
      hasQuantity &&
        inventoryQuantity != null &&
        !isBranch(selection, inventoryBranchId) &&
        `برای موجودی «${title}»، شعبه معتبر را در فرم انتخاب کنید یا پیشنهاد شعبه را هم بپذیرید.`,
      hasQuantity &&
        !hasBranch &&
        was?.inventoryBranchId !== undefined &&
        is?.inventoryBranchId !== was.inventoryBranchId &&
        `شعبه موجودی «${title}» پس از درخواست تغییر کرده است؛ درخواست تازه بدهید.`,
      hasBranch &&
        !hasQuantity &&
        inventoryBranchId !== is?.inventoryBranchId &&
        is?.inventoryQuantity != null &&
        `با تغییر شعبه «${title}»، موجودی تازه آن را هم انتخاب کنید.`,
      (removesImage || hasVariantRow(selection, variant, "imageAssetIds")) &&
        imageAssetIds.some((assetId) => !images.has(assetId)) &&
        `تصویر «${title}» حذف شده است؛ تصویر تنوع را هم اصلاح کنید.`,
    ];
  });
};

const checkTax: Check = (selection) => {
  const { review, final } = selection;
  // Without a selected tax row, gaps that the form already had do not block other changes.
  if (!["taxCategoryId", "nationalId", "nationalIdType"].some((field) => fieldRow(selection, field)))
    return [];
  const category = review.lookups.taxCategories.find(({ id }) => id === final.taxCategoryId);
  // An id of spaces alone counts as missing.
  const hasNationalId = Boolean(final.nationalId?.trim());
  return [
    category?.requiresNationalId === true &&
      !hasNationalId &&
      "دسته مالیاتی انتخاب‌شده به شناسه ملی کالا یا خدمت نیاز دارد.",
    hasNationalId && !final.nationalIdType && "نوع شناسه ملی کالا یا خدمت را هم انتخاب کنید.",
  ];
};

/**
 * The order here is the order of the messages. The list has to follow the checks, which are
 * constants, while `findConflicts` can stand above it because it reads the list only when called.
 */
const CHECKS: Check[] = [
  checkPreset,
  checkRemovals,
  checkPresetCurrency,
  checkVariants,
  checkCurrency,
  checkProductStock,
  checkEachVariant,
  checkTax,
];
