/*
 * Binds the shared barcode store to one key, so that components need not pass it with every call.
 * The list is subscribed to, while the functions are read once per key.
 */
import { useMemo } from "react";
import { type BarcodeEntry, useBarcodeStore } from "@/media/scan/barcode-store";

/**
 * One shared array, because a new [] from the selector would look like a change each time.
 */
const NO_BARCODES: BarcodeEntry[] = [];

/** The unsent barcodes scanned in one composer, with functions to add, remove and clear them. */
export function useBarcodes(key: string) {
  const barcodes = useBarcodeStore(({ chats }) => chats[key]?.barcodes ?? NO_BARCODES);
  // The functions stay the same between renders until the key changes.
  const actions = useMemo(() => {
    const { addBarcode, removeBarcode, clearChat } = useBarcodeStore.getState();
    return {
      addBarcode: (value: string, type: string) => void addBarcode(key, value, type),
      removeBarcode: (id: string) => removeBarcode(key, id),
      clearBarcodes: () => clearChat(key),
    };
  }, [key]);
  return {
    barcodes,
    barcodeCount: barcodes.length,
    barcodeValues: barcodes.map(({ value }) => value),
    ...actions,
  };
}
