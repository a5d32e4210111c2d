import { generateUuidV7 } from "@/domain/uuid";
import { useProductImageDraftStore } from "@/features/studio/editor/image-draft-store";
import { useBarcodeStore } from "@/media/scan/barcode-store";
import { useAssetStore } from "@/media/uploads/asset-store";

/**
 * Returns the key under which a form stores uploads, barcodes and studio images until the product is saved. Every new
 * product gets its own key, or it would start with what another one left behind. The key of a scanned product contains
 * its barcode: if the OS kills the app, scanning the product again restores its photos. The keys have a prefix because
 * chats use the same stores, with their plain ids as keys.
 */
export const productOwnerKey = (productId: number | undefined, scannedCode = generateUuidV7()) =>
  productId === undefined ? `new-product-${scannedCode}` : `product-${productId}`;

/** Returns the product's key in the studio: for a saved product, this is its id without a prefix. */
export const studioProductKey = (ownerKey: string) => ownerKey.replace(/^product-/, "");

/** Deletes the uploads, barcodes and studio images that a form has stored under this key. */
export function clearProductDrafts(ownerKey: string) {
  useAssetStore.getState().clearChat(ownerKey);
  useBarcodeStore.getState().clearChat(ownerKey);
  useProductImageDraftStore.getState().clearQueuedImages(studioProductKey(ownerKey));
}
