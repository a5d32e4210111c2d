import { type Dispatch, type SetStateAction, useMemo } from "react";
import { useBarcodeStore } from "@/media/scan/barcode-store";
import { showDraftRestored, useNewRecordDraft } from "@/ui/form/use-form-draft";
import type { ProductFormValues } from "./form-values";

type ProductDraftOptions = {
  isKept: boolean;
  isEmpty: boolean;
  values: ProductFormValues;
  setValues: Dispatch<SetStateAction<ProductFormValues>>;
  ownerKey: string;
  setOwnerKey: (ownerKey: string) => void;
  furtherBarcodes: string[];
};

/** A new product outlives the app, which a phone with little memory ends while its camera takes the photo. */
export function useProductDraft({
  isKept,
  isEmpty,
  values,
  setValues,
  ownerKey,
  setOwnerKey,
  furtherBarcodes,
}: ProductDraftOptions) {
  return useNewRecordDraft({
    scope: isKept ? "product" : null,
    value: useMemo(() => ({ values, furtherBarcodes, ownerKey }), [values, furtherBarcodes, ownerKey]),
    isEmpty,
    onRestored: (restored) => {
      setValues((held) => ({ ...held, ...restored.values }));
      // Its uploads go on, and join the form when they end. A draft of an older version has no key.
      const key = restored.ownerKey ?? ownerKey;
      setOwnerKey(key);
      const { clearChat, addBarcode } = useBarcodeStore.getState();
      clearChat(key);
      for (const code of restored.furtherBarcodes) addBarcode(key, code, "manual");
      showDraftRestored();
    },
  });
}
