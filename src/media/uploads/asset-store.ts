/*
 * Keeps the picked files and their upload states in a persisted store, as one list of drafts per
 * key. Changes replace the list instead of mutating it, so subscribers see a new reference.
 * Uploads report here by key and draft id, possibly after the draft has been removed; such late
 * reports are ignored. Only `chats` is persisted, and it is emptied when the business is switched.
 */
import { create } from "zustand";
import { persist } from "zustand/middleware";
import { clearOnSwitch, ownedStorage } from "@/core/session/belongings";
import type { AssetInfo } from "@/domain/assistant/asset";
import { generateUuidV7 } from "@/domain/uuid";

/** A file that the user has picked, and the state of its upload. */
export type DraftAsset = {
  /**
   * Created by `addAsset`. Uploads in progress are also tracked by this id.
   */
  id: string;
  uri: string;
  name: string;
  mimeType?: string;
  size?: number;
  status: "idle" | "uploading" | "uploaded" | "error";
  /** The percentage of the file that has been sent. */
  progress: number;
  error?: string;
  /**
   * Set together with the status "uploaded" and a progress of 100.
   */
  assetInfo?: AssetInfo;
  createdAt: number;
};

type AssetStore = {
  /** Keyed by chat id, or by a key of the form or feature to which the files belong. */
  chats: Record<string, { assets: DraftAsset[] }>;
  addAsset: (key: string, fields: Omit<DraftAsset, "id" | "createdAt">) => string;
  updateProgress: (key: string, id: string, progress: number) => void;
  updateStatus: (key: string, id: string, status: DraftAsset["status"], error?: string) => void;
  setAssetInfo: (key: string, id: string, assetInfo: AssetInfo) => void;
  removeAsset: (key: string, id: string) => void;
  clearChat: (key: string) => void;
  /** Adds drafts that were removed, with their old ids. Skips those that are still in the list. */
  restoreAssets: (key: string, drafts: DraftAsset[]) => void;
};

export const useAssetStore = create<AssetStore>()(
  persist(
    (set, get) => {
      const assetsOf = (key: string) => get().chats[key]?.assets ?? [];
      const setAssets = (key: string, assets: DraftAsset[]) =>
        set(({ chats }) => ({ chats: { ...chats, [key]: { assets } } }));
      const change = (key: string, id: string, fields: Partial<DraftAsset>) => {
        // Without this check, a late progress report would create a list again for a key that
        // `clearChat` has removed.
        if (!assetsOf(key).some((asset) => asset.id === id)) return;
        setAssets(
          key,
          assetsOf(key).map((asset) => (asset.id === id ? { ...asset, ...fields } : asset)),
        );
      };
      return {
        chats: {},
        addAsset: (key, fields) => {
          const id = generateUuidV7();
          setAssets(key, [...assetsOf(key), { ...fields, id, createdAt: Date.now() }]);
          return id;
        },
        updateProgress: (key, id, progress) => change(key, id, { progress }),
        // Leaving out `error` clears the old message, because the undefined value overwrites it in
        // the spread.
        updateStatus: (key, id, status, error) => change(key, id, { status, error }),
        setAssetInfo: (key, id, assetInfo) =>
          change(key, id, { assetInfo, status: "uploaded", progress: 100 }),
        removeAsset: (key, id) => {
          // An unknown key is left alone; otherwise it would gain an empty list.
          if (!get().chats[key]) return;
          setAssets(
            key,
            assetsOf(key).filter((asset) => asset.id !== id),
          );
        },
        clearChat: (key) =>
          set(({ chats }) => {
            // Drops the key itself, whereas `removeAsset` leaves an empty list behind after the
            // last draft.
            const { [key]: _, ...others } = chats;
            return { chats: others };
          }),
        restoreAssets: (key, drafts) => {
          const held = new Set(assetsOf(key).map((asset) => asset.id));
          // With a and b in the list, restoring b and c appends only c: a, b, c. The draft in the
          // list wins over the removed copy.
          const missing = drafts.filter((draft) => !held.has(draft.id));
          if (missing.length > 0) setAssets(key, [...assetsOf(key), ...missing]);
        },
      };
    },
    { name: "asset-storage", storage: ownedStorage("business"), partialize: ({ chats }) => ({ chats }) },
  ),
);

// `setState` merges, so the actions stay in the store.
clearOnSwitch("business", () => useAssetStore.setState({ chats: {} }));
