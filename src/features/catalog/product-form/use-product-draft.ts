import { type Dispatch, type SetStateAction, useEffect, useMemo, useState } from "react";
import { currentAdminId } from "@/core/session/auth-store";
import { showDraftRestored, useFormDraft } from "@/ui/form/use-form-draft";
import { normalizeDraftImageOrder } from "./draft-images";
import type { ProductFormValues } from "./form-values";
import type { useProductBarcodes } from "./use-product-barcodes";

const HALF_A_DAY_MS = 12 * 60 * 60 * 1000;

type ProductDraftOptions = {
  isKept: boolean;
  isEmpty: boolean;
  values: ProductFormValues;
  setValues: Dispatch<SetStateAction<ProductFormValues>>;
  barcodes: ReturnType<typeof useProductBarcodes>;
};

/** A new product outlives the app, which a phone with little memory ends while its camera takes the photo. */
export function useProductDraft({ isKept, isEmpty, values, setValues, barcodes }: ProductDraftOptions) {
  const { barcodeValues: furtherBarcodes, addBarcode, clearBarcodes } = barcodes;
  // The next user of the phone may have other rights, and begins a product of their own.
  const [userId] = useState(currentAdminId);
  const [isFilled, setIsFilled] = useState(false);
  const draft = useFormDraft({
    scope: isKept ? `product:${userId}` : null,
    value: useMemo(() => ({ values, furtherBarcodes }), [values, furtherBarcodes]),
    active: isFilled,
    isEmpty: () => isEmpty,
    maxAgeMs: HALF_A_DAY_MS,
  });

  const { status, restored } = draft;
  useEffect(() => {
    if (isFilled || status !== "ready") return;
    setIsFilled(true);
    if (!restored) return;
    setValues((held) => {
      const { images } = restored.values;
      // An upload can have ended after the last save of the draft.
      const late = held.images.filter(({ assetId }) => !images.some((image) => image.assetId === assetId));
      return { ...held, ...restored.values, images: normalizeDraftImageOrder([...images, ...late]) };
    });
    clearBarcodes();
    for (const code of restored.furtherBarcodes) addBarcode(code, "manual");
    showDraftRestored();
  }, [isFilled, status, restored, setValues, addBarcode, clearBarcodes]);

  return draft;
}
