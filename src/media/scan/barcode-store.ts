import { create } from "zustand";
import { clearOnSwitch } from "@/core/session/belongings";
import { generateUuidV7 } from "@/domain/uuid";

/** `type` is the barcode's symbology, or "manual" if that is unknown, as for a typed code. */
export type BarcodeEntry = { id: string; value: string; type: string; scannedAt: Date };

type BarcodeStore = {
  /** Keyed by chat id, or by the key of the product form to which the codes belong. */
  chats: Record<string, { barcodes: BarcodeEntry[] }>;
  /** Returns the id of the entry. A code that is already in the list with the same type is not added again. */
  addBarcode: (key: string, value: string, type: string) => string;
  removeBarcode: (key: string, id: string) => void;
  clearChat: (key: string) => void;
};

/** Codes to be sent with the next chat message or saved with a product. Not persisted. */
export const useBarcodeStore = create<BarcodeStore>()((set, get) => {
  const barcodesOf = (key: string) => get().chats[key]?.barcodes ?? [];
  const setBarcodes = (key: string, barcodes: BarcodeEntry[]) =>
    set(({ chats }) => ({ chats: { ...chats, [key]: { barcodes } } }));
  return {
    chats: {},
    addBarcode: (key, value, type) => {
      const known = barcodesOf(key).find((entry) => entry.value === value && entry.type === type);
      if (known) return known.id;
      const id = generateUuidV7();
      setBarcodes(key, [...barcodesOf(key), { id, value, type, scannedAt: new Date() }]);
      return id;
    },
    removeBarcode: (key, id) =>
      setBarcodes(
        key,
        barcodesOf(key).filter((entry) => entry.id !== id),
      ),
    clearChat: (key) =>
      set(({ chats }) => {
        const { [key]: _, ...others } = chats;
        return { chats: others };
      }),
  };
});

clearOnSwitch("business", () => useBarcodeStore.setState({ chats: {} }));
