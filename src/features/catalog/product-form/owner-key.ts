import { useProductImageDraftStore } from "@/features/studio/editor/image-draft-store";
import { useBarcodeStore } from "@/media/scan/barcode-store";
import { useAssetStore } from "@/media/uploads/asset-store";

/** Uploads, barcodes and studio pictures of a product that has no id yet. */
export const NEW_PRODUCT_KEY = "new-product";

/** Chats keep their files in the same stores, under bare numbers. */
export const productOwnerKey = (productId: number | undefined) =>
  productId === undefined ? NEW_PRODUCT_KEY : `product-${productId}`;

/** The studio makes pictures for a product under its bare number. */
export const studioProductKey = (ownerKey: string) => ownerKey.replace(/^product-/, "");

/** Everything that was gathered for a product and is not part of it. */
export function clearProductDrafts(ownerKey: string) {
  useAssetStore.getState().clearChat(ownerKey);
  useBarcodeStore.getState().clearChat(ownerKey);
  useProductImageDraftStore.getState().clearQueuedImages(studioProductKey(ownerKey));
}
