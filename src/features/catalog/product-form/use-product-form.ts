import { useRef, useState } from "react";
import { Keyboard } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { logError } from "@/core/log";
import { useProductData } from "@/core/product-data-store";
import { formatUnitLabel, resolveUnitTypeKey } from "@/domain/catalog/unit-labels";
import { usePriceFormatter } from "@/money/price-formatter";
import { useFormExit } from "@/ui/form/use-form-exit";
import { Toast } from "@/ui/toast";
import type { ProductFieldAccess } from "./field-access";
import { hasUnsavedChanges } from "./form-changes";
import {
  type FormProblem,
  findBranchProblem,
  findPriceProblem,
  findTaxProblem,
  findVariantsProblem,
} from "./form-checks";
import { buildSavePayload } from "./form-payload";
import {
  furtherBarcodesOf,
  hasPricingChanged,
  isLinkedToPreset,
  newProductValues,
  type ProductFormValues,
  valuesOfProduct,
} from "./form-values";
import { clearProductDrafts, productOwnerKey } from "./owner-key";
import type { LinkedPresetPriceMode, ProductFormInitialData, ProductSavePayload } from "./save-payload";
import { useTaxCategories } from "./tax-categories";
import type { UnitOption } from "./unit-options";
import { useDefaultCurrencyId } from "./use-default-currency-id";
import { useFormStock } from "./use-form-stock";
import { useGatheredImages, useSavedBarcodes } from "./use-gathered-drafts";
import { useManufacturerInventory } from "./use-manufacturer-inventory";
import { useProductAssets } from "./use-product-assets";
import { useProductBarcodes } from "./use-product-barcodes";
import { useProductDraft } from "./use-product-draft";
import { hasActiveVariant } from "./variant-drafts";

const LEAVE_AFTER_MS = 300;

export type ProductFormOptions = {
  /** Missing for a new product. */
  initialData?: ProductFormInitialData;
  seedBarcode?: string;
  /**
   * Must call `giveUpDraft` before it sends a new product. Otherwise, the draft could be restored after a lost reply,
   * and the product would be created twice.
   */
  onSave: (payload: ProductSavePayload, giveUpDraft: () => Promise<void>) => Promise<void>;
  access: "full" | "content" | "view";
  fieldAccess: ProductFieldAccess;
  canSeeStock?: boolean;
};

/** Questions that the user may have to answer after tapping the save button, before the product is saved. */
export type FormQuestion = "save-independent" | "linked-price";

type SaveOptions = { mode?: LinkedPresetPriceMode; isIndependent?: boolean };

/** The state of the product form, and the actions of its buttons. */
export function useProductForm(options: ProductFormOptions) {
  const { initialData, seedBarcode, onSave, access, fieldAccess, canSeeStock } = options;
  const { businessCurrencyCode } = usePriceFormatter();
  const [saved] = useState(() =>
    initialData ? valuesOfProduct(initialData, businessCurrencyCode) : newProductValues(),
  );
  const [values, setValues] = useState<ProductFormValues>(() =>
    initialData ? saved : newProductValues(seedBarcode),
  );
  const [question, setQuestion] = useState<FormQuestion>();
  const [taxHasError, setTaxHasError] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  /**
   * A failed save may have saved some changes. The form then counts as changed even if the user has undone all edits,
   * since it may differ from the saved product.
   */
  const [hasFailed, setHasFailed] = useState(false);
  // Blocks a second tap before the next render. After a successful save it stays true until the form has closed.
  const isBusy = useRef(false);

  const [ownerKey, setOwnerKey] = useState(() => productOwnerKey(initialData?.id, seedBarcode));
  const uploads = useProductAssets(ownerKey);
  const barcodes = useProductBarcodes(ownerKey);
  useGatheredImages(ownerKey, uploads, setValues);
  useSavedBarcodes(initialData, barcodes);

  const { data: taxCategories = [] } = useTaxCategories();
  const manufacturerInventory = useManufacturerInventory();
  const { allowInfiniteInventory } = manufacturerInventory;
  const isInfinite = allowInfiniteInventory && values.infiniteInventory;
  const defaultCurrencyId = useDefaultCurrencyId();
  const showsStock = access === "full" || canSeeStock;
  const stock = useFormStock(values, setValues, showsStock ? initialData?.id : undefined);
  const { getUnitById } = useProductData();
  const unit = getUnitById(values.unitId) as UnitOption | undefined;

  const hasVariants = hasActiveVariant(values.variants);
  // Also considers the saved variants, because after the user removes the last variant, the product's own stock is
  // unknown until that removal has been saved.
  const hasOwnStock = !hasActiveVariant([...values.variants, ...saved.variants]);
  const isNew = initialData === undefined;
  const isLinked = !isNew && isLinkedToPreset(initialData);
  const hasChanges =
    hasFailed ||
    uploads.assets.some(({ status }) => isNew || status !== "uploaded") ||
    hasUnsavedChanges(
      { values, furtherBarcodes: barcodes.barcodeValues },
      { values: saved, furtherBarcodes: initialData ? furtherBarcodesOf(initialData) : [] },
      isNew,
    );

  const draft = useProductDraft({
    // The form for a scanned barcode neither restores nor stores the draft, which may belong to another product.
    isKept: isNew && !seedBarcode,
    isEmpty: !hasChanges,
    values,
    setValues,
    ownerKey,
    setOwnerKey,
    furtherBarcodes: barcodes.barcodeValues,
  });
  const exit = useFormExit({
    isUnsaved: hasChanges,
    isBusy: isSaving,
    onDiscard: () => {
      clearProductDrafts(ownerKey);
      void draft.discard();
    },
  });

  const refuse = ({ title, text }: FormProblem) => Toast.show({ type: "error", text1: title, text2: text });

  const save = async ({ mode, isIndependent = false }: SaveOptions = {}) => {
    if (isBusy.current) return;
    const problem =
      access === "full"
        ? (findPriceProblem(values, saved) ??
          findVariantsProblem(values) ??
          (isInfinite ? undefined : findBranchProblem(values, stock)))
        : undefined;
    if (problem) return refuse(problem);
    isBusy.current = true;
    setIsSaving(true);
    // Hide the last attempt's error, or it would still be shown on the next screen after this attempt has succeeded.
    if (hasFailed) Toast.hide();
    const payload = buildSavePayload(values, {
      saved: initialData,
      furtherBarcodes: barcodes.barcodeValues,
      fieldAccess,
      allowInfiniteInventory,
      defaultCurrencyId,
      mode,
      isIndependent,
    });
    try {
      await onSave(payload, draft.discard);
    } catch (error) {
      logError("[ProductForm] Error saving product:", error);
      refuse({
        title: "ذخیره کامل نشد",
        text: getUserFacingErrorMessage(error, "خطا در ذخیره محصول"),
      });
      // The save may have failed because sales have changed the stock, so the next quantity that the user types must be
      // compared with the current stock.
      void stock.query.refetch();
      isBusy.current = false;
      setIsSaving(false);
      setHasFailed(true);
      return;
    }
    if (uploads.hasError) {
      Toast.show({ type: "warning", text1: "محصول ذخیره شد، ولی بعضی عکس‌ها آپلود نشد" });
    }
    clearProductDrafts(ownerKey);
    setTimeout(exit.finish, LEAVE_AFTER_MS);
  };

  const submit = () => {
    Keyboard.dismiss();
    if (access !== "full") return save();
    if (!values.title.trim()) return refuse({ title: "خطا", text: "لطفاً عنوان محصول را وارد کنید" });
    const taxProblem = findTaxProblem(values, taxCategories);
    setTaxHasError(taxProblem !== undefined);
    if (taxProblem) return refuse(taxProblem);
    const { appliedId, isPricingEdited, isCurrencyChanged, isDetached } = values.preset;
    if (appliedId !== undefined && (isPricingEdited || isCurrencyChanged))
      return setQuestion("save-independent");
    if (isDetached) return save({ mode: "detach-product" });
    if (isLinked && hasPricingChanged(values, saved)) return setQuestion("linked-price");
    return save();
  };

  return {
    values,
    setValues,
    update: (change: Partial<ProductFormValues>) => setValues((held) => ({ ...held, ...change })),
    uploads,
    ownerKey,
    taxCategories,
    taxHasError,
    clearTaxError: () => setTaxHasError(false),
    defaultCurrencyId,
    manufacturerInventory,
    isInfinite,
    stock,
    unitLabels: {
      unitLabel: unit?.baseUnitLabel?.trim() || formatUnitLabel(unit) || undefined,
      unitType: resolveUnitTypeKey(unit) ?? undefined,
      baseUnitLabel: unit?.baseUnitLabel?.trim() || undefined,
    },
    isNew,
    hasVariants,
    hasOwnStock,
    isLinked,
    hasChanges,
    isSaving,
    question,
    setQuestion,
    submit,
    saveIndependently: () => save({ mode: isLinked ? "detach-product" : undefined, isIndependent: true }),
    saveLinkedPrice: (mode: LinkedPresetPriceMode) => save({ mode }),
    exit,
  };
}

export type ProductFormState = ReturnType<typeof useProductForm>;
