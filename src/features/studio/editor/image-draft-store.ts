/*
 * Keeps, for each product id, a list of pictures waiting to be taken over by that product's form.
 * Both actions trim the id before they use it, so a picture queued under " 12 " is cleared with
 * "12". The persist middleware writes the map to storage, and a switch of business empties it.
 */
import { create } from "zustand";
import { persist } from "zustand/middleware";
import { clearOnSwitch, ownedStorage } from "@/core/session/belongings";
import type { ProductAssetLink } from "@/domain/catalog/product-record";

/** A picture that the studio made for a product whose form is open. */
export type QueuedProductImage = {
  assetId: string;
  uri: string;
  imageType: ProductAssetLink["imageType"];
  imageTitle: string | null;
  isActive: boolean;
  queuedAt: number;
};

/**
 * The store sets `queuedAt` itself, and a missing title becomes null, so callers can leave out
 * both.
 */
type NewImage = Omit<QueuedProductImage, "queuedAt" | "imageTitle"> & { imageTitle?: string | null };

type ImageDraftStore = {
  queuedByProductId: Record<string, QueuedProductImage[]>;
  enqueueProductImage: (entry: { productId: string; image: NewImage }) => void;
  clearQueuedImages: (productId: string) => void;
};

/**
 * Passes pictures from the studio to the product form, which clears the queue afterwards, so that each picture is added
 * only once.
 */
export const useProductImageDraftStore = create<ImageDraftStore>()(
  persist(
    (set) => ({
      queuedByProductId: {},
      enqueueProductImage: ({ productId, image }) =>
        set(({ queuedByProductId }) => {
          const key = productId.trim();
          // A blank id would collect pictures that belong to no product. Merging an empty object
          // leaves the map as it was.
          if (!key) return {};
          const queue = queuedByProductId[key] ?? [];
          const entry = { ...image, imageTitle: image.imageTitle ?? null, queuedAt: Date.now() };
          // An asset that is already queued is updated where it stands: adding A to [A, B] gives
          // [new A, B], not a third entry.
          const isQueued = queue.some(({ assetId }) => assetId === image.assetId);
          const next = isQueued
            ? queue.map((one) => (one.assetId === image.assetId ? { ...one, ...entry } : one))
            : [...queue, entry];
          return { queuedByProductId: { ...queuedByProductId, [key]: next } };
        }),
      clearQueuedImages: (productId) =>
        set((state) => {
          const { [productId.trim()]: queue, ...others } = state.queuedByProductId;
          // Returning the same state object makes zustand skip its subscribers if there was
          // nothing to clear.
          return queue ? { queuedByProductId: others } : state;
        }),
    }),
    {
      name: "product-image-draft-storage",
      storage: ownedStorage("business"),
      partialize: ({ queuedByProductId }) => ({ queuedByProductId }),
    },
  ),
);

clearOnSwitch("business", () => useProductImageDraftStore.setState({ queuedByProductId: {} }));
