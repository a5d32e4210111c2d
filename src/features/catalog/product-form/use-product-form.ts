import { useNavigation } from "expo-router";
import { useEffect, useRef, useState } from "react";
import { Keyboard } from "react-native";
import { logError } from "@/core/log";
import { useProductData } from "@/core/product-data-store";
import { formatUnitLabel, resolveUnitTypeKey } from "@/domain/catalog/unit-labels";
import { DEFAULT_BUSINESS_CURRENCY_CODE } from "@/domain/money/business-currency";
import {
  isInventoryAttributedToBranch,
  isOperationalBranchIdValid,
  resolveDraftOperationalBranchId,
  resolveOperationalBranchState,
} from "@/features/sale/operational-branch";
import { useManufacturerInventorySettings } from "@/features/settings/manufacturer-inventory";
import { useKnownCurrencySettings } from "@/money/currency-settings";
import { useToast } from "@/ui/toast";
import { useSafeBack } from "@/ui/use-safe-back";
import { useBranches } from "../branches/api";
import { resolveVariantPricingDefaults } from "../variants/pricing-defaults";
import { validateVariantDraft } from "../variants/validate-variants";
import { readTotalQuantity, useBranchStock } from "./branch-stock";
import { mergeQueuedImages, mergeUploadedAssets } from "./draft-images";
import type { ProductFieldAccess } from "./field-access";
import { parseFormErrorMessage } from "./form-error-message";
import { buildSavePayload } from "./form-payload";
import {
  basePriceOf,
  basePricingOf,
  furtherBarcodesOf,
  hasPricingChanged,
  hasUnsavedChanges,
  isLinkedToPreset,
  newProductValues,
  type ProductFormValues,
  valuesOfProduct,
} from "./form-values";
import { useProductImageDraftStore } from "./image-draft-store";
import { clearProductDrafts, productOwnerKey } from "./owner-key";
import type { LinkedPresetPriceMode, ProductFormInitialData, ProductSavePayload } from "./save-payload";
import { useTaxCategories } from "./tax-categories";
import type { UnitOption } from "./unit-options";
import { useProductAssets } from "./use-product-assets";
import { useProductBarcodes } from "./use-product-barcodes";

const LEAVE_AFTER_MS = 300;

export type ProductFormOptions = {
  /** Missing for a new product. */
  initialData?: ProductFormInitialData;
  seedBarcode?: string;
  onSave: (payload: ProductSavePayload) => Promise<void>;
  access: "full" | "content" | "view";
  fieldAccess: ProductFieldAccess;
};

/** Questions that stand between the save button and the save, or before the way out. */
export type FormQuestion = "leave" | "save-independent" | "linked-price";

type SaveOptions = { mode?: LinkedPresetPriceMode; isIndependent?: boolean };

/** All that the form holds, and what its buttons do. */
export function useProductForm(options: ProductFormOptions) {
  const { initialData, seedBarcode, onSave, access, fieldAccess } = options;
  const toast = useToast();
  const leave = useSafeBack();
  const navigation = useNavigation();
  const { settings } = useKnownCurrencySettings();
  const currencyCode = settings?.businessCurrencyCode ?? DEFAULT_BUSINESS_CURRENCY_CODE;
  const [saved] = useState(() =>
    initialData ? valuesOfProduct(initialData, currencyCode) : newProductValues(),
  );
  const [values, setValues] = useState<ProductFormValues>(() =>
    initialData ? saved : newProductValues(seedBarcode),
  );
  const update = (change: Partial<ProductFormValues>) => setValues((held) => ({ ...held, ...change }));
  const [question, setQuestion] = useState<FormQuestion>();
  const [taxHasError, setTaxHasError] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  // Two presses can come before the next drawing, and one while the saved form slides away.
  const isBusy = useRef(false);

  const ownerKey = productOwnerKey(initialData?.id);
  const uploads = useProductAssets(ownerKey);
  const barcodes = useProductBarcodes(ownerKey);
  useGatheredImages(ownerKey, uploads, setValues);
  useSavedBarcodes(initialData, barcodes);

  const { data: taxCategories = [] } = useTaxCategories();
  const manufacturer = useManufacturerInventorySettings();
  const allowInfiniteInventory = manufacturer.data?.enabled === true;
  const stock = useStock(values, initialData?.id);
  // What was typed before the branch's stock had come still counts from that stock.
  if (initialData && values.stock?.branchId === stock.branchId && values.stock?.baseline === undefined) {
    if (values.stock && stock.held !== undefined)
      update({ stock: { ...values.stock, baseline: stock.held } });
  }
  const { getUnitById } = useProductData();
  const unit = getUnitById(values.unitId) as UnitOption | undefined;

  const isNew = initialData === undefined;
  const hasVariants = values.variants.length > 0;
  const isLinked = !isNew && isLinkedToPreset(initialData);
  const hasChanges =
    uploads.assets.some(({ status }) => isNew || status !== "uploaded") ||
    hasUnsavedChanges(
      { values, furtherBarcodes: barcodes.barcodeValues },
      { values: saved, furtherBarcodes: initialData ? furtherBarcodesOf(initialData) : [] },
      isNew,
    );

  const refuse = (title: string, text?: string) => {
    toast.show({ type: "error", text1: title, text2: text });
    return false;
  };

  const passesTaxRules = () => {
    const category = taxCategories.find(({ id }) => id === values.taxCategoryId);
    const hasNationalId = values.nationalId.trim() !== "";
    const problem =
      category?.requiresNationalId && !hasNationalId
        ? "برای دسته مالیاتی انتخاب‌شده، ثبت شناسه ملی الزامی است"
        : hasNationalId && !values.nationalIdType
          ? "نوع شناسه ملی (کالا یا خدمت) را انتخاب کنید"
          : undefined;
    setTaxHasError(problem !== undefined);
    return problem ? refuse("خطا", problem) : true;
  };

  /** No request can take a price away: a saved one that was emptied would quietly stay. */
  const hasItsPrice = () => {
    const isTaken = !isNew && !hasVariants && fieldAccess.price && basePriceOf(saved) !== undefined;
    if (!isTaken || basePriceOf(values) !== undefined) return true;
    return values.preset.isCurrencyChanged
      ? refuse("قیمت را وارد کنید", "ارز قیمت عوض شده است؛ قیمت را به ارز تازه وارد کنید.")
      : refuse("قیمت فروش را وارد کنید");
  };

  const hasSoundVariants = () => {
    const problem = validateVariantDraft(
      resolveVariantPricingDefaults(values.variants, basePricingOf(values)),
    );
    return problem ? refuse("تنوع‌ها را بررسی کنید", problem) : true;
  };

  const hasBranchForStock = () => {
    const isInfinite = allowInfiniteInventory && values.infiniteInventory;
    if (!values.stock || hasVariants || isInfinite) return true;
    const { branches, state, branchId } = stock;
    const isAttributed = isInventoryAttributedToBranch(branchId, values.stock.branchId);
    const isValid = isOperationalBranchIdValid(branches, branchId);
    if (isValid && isAttributed) return true;
    const reasons = {
      empty: "ابتدا یک شعبه ایجاد کنید",
      error: "دریافت شعبه‌ها ناموفق بود",
      loading: "ابتدا شعبه را برای موجودی انتخاب کنید",
      ready: "ابتدا شعبه را برای موجودی انتخاب کنید",
    };
    return refuse(
      "شعبه موجودی مشخص نیست",
      isValid ? "مقدار موجودی را برای شعبه فعلی دوباره وارد کنید" : reasons[state],
    );
  };

  const save = async ({ mode, isIndependent = false }: SaveOptions = {}) => {
    if (isBusy.current) return;
    if (access === "full" && !(hasItsPrice() && hasSoundVariants() && hasBranchForStock())) return;
    isBusy.current = true;
    setIsSaving(true);
    const payload = buildSavePayload(values, {
      saved: initialData,
      furtherBarcodes: barcodes.barcodeValues,
      fieldAccess,
      allowInfiniteInventory,
      businessCurrencyId:
        settings && "businessCurrencyId" in settings ? settings.businessCurrencyId : undefined,
      mode,
      isIndependent,
    });
    try {
      await onSave(payload);
    } catch (error) {
      logError("[ProductForm] Error saving product:", error);
      refuse("ذخیره کامل نشد", parseFormErrorMessage(error));
      isBusy.current = false;
      setIsSaving(false);
      return;
    }
    clearProductDrafts(ownerKey);
    setTimeout(() => {
      // The user may have left already, or gone on to another screen.
      if (navigation.isFocused()) leave();
    }, LEAVE_AFTER_MS);
  };

  const submit = () => {
    Keyboard.dismiss();
    if (access !== "full") return save();
    if (!values.title.trim()) return refuse("خطا", "لطفاً عنوان محصول را وارد کنید");
    if (!passesTaxRules()) return;
    const { appliedId, isPricingEdited, isCurrencyChanged, isDetached } = values.preset;
    if (appliedId !== undefined && (isPricingEdited || isCurrencyChanged))
      return setQuestion("save-independent");
    if (isDetached) return save({ mode: "detach-product" });
    if (isLinked && hasPricingChanged(values, saved)) return setQuestion("linked-price");
    return save();
  };

  return {
    values,
    update,
    setValues,
    uploads,
    ownerKey,
    taxCategories,
    taxHasError,
    clearTaxError: () => setTaxHasError(false),
    manufacturer,
    allowInfiniteInventory,
    stock,
    unit,
    unitLabel: unit?.baseUnitLabel?.trim() || formatUnitLabel(unit) || undefined,
    unitType: resolveUnitTypeKey(unit) ?? undefined,
    hasVariants,
    isLinked,
    isSaving,
    question,
    setQuestion,
    submit,
    saveIndependently: () => save({ mode: isLinked ? "detach-product" : undefined, isIndependent: true }),
    saveLinkedPrice: (mode: LinkedPresetPriceMode) => save({ mode }),
    close: () => {
      if (isBusy.current) return;
      if (hasChanges) setQuestion("leave");
      else leave();
    },
    discard: () => {
      clearProductDrafts(ownerKey);
      leave();
    },
  };
}

export type ProductFormState = ReturnType<typeof useProductForm>;

type SetValues = React.Dispatch<React.SetStateAction<ProductFormValues>>;

/** Uploads and pictures from the studio join the form as they become ready. */
function useGatheredImages(
  ownerKey: string,
  { assets, resumeUploads }: ReturnType<typeof useProductAssets>,
  setValues: SetValues,
) {
  const queued = useProductImageDraftStore((state) => state.queuedByProductId[ownerKey]);
  const clearQueue = useProductImageDraftStore((state) => state.clearQueuedImages);
  useEffect(() => resumeUploads(), [resumeUploads]);
  useEffect(() => {
    setValues((held) => {
      const images = mergeUploadedAssets(held.images, assets);
      return images === held.images ? held : { ...held, images };
    });
  }, [assets, setValues]);
  useEffect(() => {
    if (!queued?.length) return;
    setValues((held) => ({ ...held, images: mergeQueuedImages(held.images, queued) }));
    clearQueue(ownerKey);
  }, [queued, clearQueue, ownerKey, setValues]);
}

/** The list outlives the form: what was deleted elsewhere meanwhile must not come back with the next save. */
function useSavedBarcodes(
  initialData: ProductFormInitialData | undefined,
  { addBarcode, clearBarcodes }: ReturnType<typeof useProductBarcodes>,
) {
  const start = useRef({ initialData, addBarcode, clearBarcodes });
  useEffect(() => {
    const { initialData: product, addBarcode: add, clearBarcodes: clear } = start.current;
    if (!product) return;
    clear();
    for (const code of furtherBarcodesOf(product)) add(code, "manual");
  }, []);
}

/** The stock of the product in the branch that is shown: what was typed for it, else what it holds. */
function useStock({ branchId: chosen, stock: typed }: ProductFormValues, productId: number | undefined) {
  const branches = useBranches();
  const list = branches.data ?? [];
  const branchId = resolveDraftOperationalBranchId({ branches: list, currentBranchId: chosen });
  const { data } = useBranchStock(productId, branchId);
  const held = readTotalQuantity(data);
  const isTyped = typed !== null && typed.branchId === branchId;
  return {
    branches: list,
    state: resolveOperationalBranchState(branches.data, branches.isError),
    retry: () => void branches.refetch(),
    branchId,
    held,
    quantity: isTyped ? typed.quantity : (held ?? 0),
    isSet: typed !== null,
  };
}
