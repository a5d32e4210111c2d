import { create } from "zustand";
import { clearOnSwitch } from "@/core/session/belongings";
import { generateUuidV7 } from "@/domain/uuid";

/** `type` is the camera's name of the symbology, or "manual" for a code that was typed. */
export type BarcodeEntry = { id: string; value: string; type: string; scannedAt: Date };

type BarcodeStore = {
  /** By chat, or by the product whose form holds the codes. */
  chats: Record<string, { barcodes: BarcodeEntry[] }>;
  /** Gives the id of the entry, also when the code was there already. */
  addBarcode: (key: string, value: string, type: string) => string;
  removeBarcode: (key: string, id: string) => void;
  clearChat: (key: string) => void;
};

/** Codes that were scanned or typed and are not sent yet. They do not outlive a restart. */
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
