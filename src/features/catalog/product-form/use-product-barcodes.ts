/*
 * Reads one owner key's barcode list from the shared store and binds the store's add, remove and
 * clear actions to that key.
 */
import { useMemo } from "react";
import { type BarcodeEntry, useBarcodeStore } from "@/media/scan/barcode-store";

/**
 * One shared array keeps the selector's result identical while the key has no barcodes; a new `[]`
 * on each read would look like a change.
 */
const NO_BARCODES: BarcodeEntry[] = [];

/** The further barcodes of one product, in addition to its main barcode. */
export function useProductBarcodes(ownerKey: string) {
  const barcodes = useBarcodeStore(({ chats }) => chats[ownerKey]?.barcodes ?? NO_BARCODES);
  const barcodeValues = useMemo(() => barcodes.map(({ value }) => value), [barcodes]);
  const actions = useMemo(() => {
    const { addBarcode, removeBarcode, clearChat } = useBarcodeStore.getState();
    return {
      addBarcode: (value: string, type: string) => {
        addBarcode(ownerKey, value, type);
      },
      removeBarcode: (id: string) => removeBarcode(ownerKey, id),
      clearBarcodes: () => clearChat(ownerKey),
    };
  }, [ownerKey]);
  return { barcodes, barcodeValues, barcodeCount: barcodes.length, ...actions };
}
