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

/**
 * Stores a new product as a draft and restores it, because a phone with little memory may kill the app while the user
 * takes a photo.
 */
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
      // The draft's uploads are stored under its `ownerKey`. The form needs this key to resume them and to add their
      // pictures. Drafts from older app versions have no `ownerKey`.
      const key = restored.ownerKey ?? ownerKey;
      setOwnerKey(key);
      const { clearChat, addBarcode } = useBarcodeStore.getState();
      clearChat(key);
      for (const code of restored.furtherBarcodes) addBarcode(key, code, "manual");
      showDraftRestored();
    },
  });
}
