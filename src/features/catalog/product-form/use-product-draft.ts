import { type Dispatch, type SetStateAction, useMemo } from "react";
import { showDraftRestored, useNewRecordDraft } from "@/ui/form/use-form-draft";
import { normalizeDraftImageOrder } from "./draft-images";
import type { ProductFormValues } from "./form-values";
import type { useProductBarcodes } from "./use-product-barcodes";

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
  return useNewRecordDraft({
    scope: isKept ? "product" : null,
    value: useMemo(() => ({ values, furtherBarcodes }), [values, furtherBarcodes]),
    isEmpty,
    onRestored: (restored) => {
      setValues((held) => {
        const { images } = restored.values;
        // An upload can have ended after the last save of the draft.
        const late = held.images.filter(({ assetId }) => !images.some((image) => image.assetId === assetId));
        return { ...held, ...restored.values, images: normalizeDraftImageOrder([...images, ...late]) };
      });
      clearBarcodes();
      for (const code of restored.furtherBarcodes) addBarcode(code, "manual");
      showDraftRestored();
    },
  });
}
