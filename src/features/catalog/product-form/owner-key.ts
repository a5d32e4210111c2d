import { generateUuidV7 } from "@/domain/uuid";
import { useProductImageDraftStore } from "@/features/studio/editor/image-draft-store";
import { useBarcodeStore } from "@/media/scan/barcode-store";
import { useAssetStore } from "@/media/uploads/asset-store";

/**
 * Under this key a form gathers uploads, barcodes and studio pictures. Each new product has one of its own, or it
 * would begin with what another one has left; one that is scanned anew after the phone has ended the app finds its
 * photos by its code. Chats keep their files in the same stores, under bare numbers.
 */
export const productOwnerKey = (productId: number | undefined, scannedCode = generateUuidV7()) =>
  productId === undefined ? `new-product-${scannedCode}` : `product-${productId}`;

/** The studio makes pictures for a product under its bare number. */
export const studioProductKey = (ownerKey: string) => ownerKey.replace(/^product-/, "");

/** Everything that was gathered for a product and is not part of it. */
export function clearProductDrafts(ownerKey: string) {
  useAssetStore.getState().clearChat(ownerKey);
  useBarcodeStore.getState().clearChat(ownerKey);
  useProductImageDraftStore.getState().clearQueuedImages(studioProductKey(ownerKey));
}
