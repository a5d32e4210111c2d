import { generateUuidV7 } from "@/domain/uuid";
import { useProductImageDraftStore } from "@/features/studio/editor/image-draft-store";
import { useBarcodeStore } from "@/media/scan/barcode-store";
import { useAssetStore } from "@/media/uploads/asset-store";

/**
 * Returns the key under which a form stores uploads, barcodes and studio images until the product is saved. Every new
 * product gets its own key, or its form would start with the photos and barcodes of another unsaved product. The key of
 * a scanned new product contains its barcode, so that scanning it again restores its photos if the OS killed the app.
 * The keys have a prefix because chats use the same stores, with their plain ids as keys.
 */
export const productOwnerKey = (productId: number | undefined, scannedCode = generateUuidV7()) =>
  productId === undefined ? `new-product-${scannedCode}` : `product-${productId}`;

/** Returns the key that the studio uses: the plain id of a saved product, or the whole `ownerKey` of a new one. */
export const studioProductKey = (ownerKey: string) => ownerKey.replace(/^product-/, "");

/** Deletes the uploads, barcodes and studio images that a form has stored under this key. */
export function clearProductDrafts(ownerKey: string) {
  useAssetStore.getState().clearChat(ownerKey);
  useBarcodeStore.getState().clearChat(ownerKey);
  useProductImageDraftStore.getState().clearQueuedImages(studioProductKey(ownerKey));
}
