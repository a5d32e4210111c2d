import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { Keyboard } from "react-native";
import { useBusinessStore } from "@/core/session/business-store";
import { getProductMagicLookupIdentity } from "@/domain/catalog/lookup-identity";
import { Toast } from "@/ui/toast";
import { useProductMagicComplete } from "../../magic/complete";
import { isProductMagicContextCurrent, type ProductMagicContext } from "../../magic/context";
import { withoutLockedFields, withoutRows } from "../../magic/review/locked-fields";
import type { MagicReview } from "../../magic/review/types";
import { fetchBranchStock } from "../branch-stock";
import type { ProductFieldAccess } from "../field-access";
import { withSharedPricing } from "../form-values";
import type { ProductFormInitialData } from "../save-payload";
import { useProductBarcodes } from "../use-product-barcodes";
import type { ProductFormState } from "../use-product-form";
import { buildFormContext } from "./form-context";
import { magicStateOf, withMagicState } from "./form-state";
import { hasMagicMaterial, type MagicForm, MagicSession, NO_MAGIC } from "./magic-session";
import { useMagicLookups } from "./use-magic-lookups";

type FormMagicOptions = {
  initialData?: ProductFormInitialData;
  fieldAccess: ProductFieldAccess;
  /** False for someone who may not change the whole product. */
  isOffered: boolean;
};

/** Requests proposals for the product in the form, and applies those that the user accepts. */
export function useFormMagic(
  form: ProductFormState,
  { initialData, fieldAccess, isOffered }: FormMagicOptions,
) {
  const { values, setValues, uploads, ownerKey, isSaving } = form;
  const businessId = useBusinessStore((store) => store.currentBusinessId);
  const barcodes = useProductBarcodes(ownerKey);
  const { readLookups, reloadPresets } = useMagicLookups(form, isOffered);
  const { mutateAsync } = useProductMagicComplete();
  const productId = initialData?.id;
  const formState = magicStateOf(form, barcodes.barcodeValues, initialData);
  const context: ProductMagicContext = {
    businessId,
    mode: productId === undefined ? "create" : "edit",
    productId,
    identityKey: getProductMagicLookupIdentity(values)?.key ?? null,
  };

  const current: () => MagicForm = () => ({
    state: formState,
    context,
    readLookups,
    isSaving,
    isUploading: uploads.isUploading,
    reloadPresets,
    withoutLocked: (review) => withoutLocked(review, fieldAccess),
    complete: async (state, voiceUri, signal) => {
      Keyboard.dismiss();
      const { title, description, barcode, images } = state;
      const { payload } = await mutateAsync({
        mode: context.mode,
        productId,
        title,
        description,
        barcode,
        imageAssetIds: images.map(({ assetId }) => assetId),
        formContext: buildFormContext(state),
        voiceUri,
        signal,
      });
      return payload;
    },
    // Not called for a new product, which has no stock yet.
    loadBranch: (branchId) => fetchBranchStock(productId ?? 0, branchId),
    write: ({ before, next, rows }) => {
      setValues((held) => {
        const changed = withMagicState(held, { before, next, rows, product: initialData });
        if (!fieldAccess.price || !fieldAccess.discount) return changed;
        return withSharedPricing(changed, held.variants, changed.currencyId || form.defaultCurrencyId);
      });
      if (next.aliasBarcodes !== before.aliasBarcodes) {
        barcodes.clearBarcodes();
        for (const code of next.aliasBarcodes ?? []) barcodes.addBarcode(code, "manual");
      }
      for (const { assetId, localAssetStoreId } of before.images) {
        const isGone = !next.images.some((image) => image.assetId === assetId);
        // Remove the upload too, or it would add the image to the form again.
        if (isGone && localAssetStoreId) uploads.removeImage(localAssetStoreId);
      }
      Toast.show({ type: "success", text1: "اعمال شد", text2: "تغییرهای انتخاب‌شده روی فرم اعمال شدند" });
    },
  });

  const latest = useRef(current);
  useLayoutEffect(() => {
    latest.current = current;
  });
  const [state, setState] = useState(NO_MAGIC);
  const [session] = useState(() => new MagicSession(() => latest.current(), setState));
  useEffect(() => {
    session.enter();
    return () => session.leave();
  }, [session]);

  const [isRecording, setRecording] = useState(false);
  const [isRestartAsked, setRestartAsked] = useState(false);
  const { phase, held, notice } = state;
  const isStale = held !== null && !isProductMagicContextCurrent(held.context, context);
  return {
    ...state,
    session,
    isRunning: phase === "running",
    isApplying: phase === "applying",
    isRecording,
    setRecording,
    /** True while the user is asked whether to discard the current proposals and start again. */
    isRestartAsked,
    setRestartAsked,
    hasMaterial: hasMagicMaterial(context, formState),
    isStale,
    banner: isStale ? "نام یا بارکد تغییر کرده؛ پیشنهادها را دوباره بسازید." : notice,
  };
}

export type FormMagic = ReturnType<typeof useFormMagic>;

/**
 * Removes the proposals that the user may not apply, and those that depend on them. A change of preset also changes
 * prices, so it needs the permission for prices.
 */
function withoutLocked(review: MagicReview, { price, discount, stock }: ProductFieldAccess): MagicReview {
  const locked = [
    ...(price ? [] : ["price", "currencyId"]),
    ...(discount ? [] : ["discountPercent"]),
    ...(stock ? [] : ["inventoryQuantity", "inventoryBranchId"]),
  ];
  const presetRows = price ? [] : review.rows.filter(({ kind }) => kind === "preset");
  return withoutRows(withoutLockedFields(review, new Set(locked)), presetRows);
}
