import { type Dispatch, type SetStateAction, useEffect, useRef } from "react";
import { useRestored } from "@/core/storage";
import { useProductImageDraftStore } from "@/features/studio/editor/image-draft-store";
import { useAssetStore } from "@/media/uploads/asset-store";
import { mergeQueuedImages, mergeUploadedAssets } from "./draft-images";
import { furtherBarcodesOf, type ProductFormValues } from "./form-values";
import { studioProductKey } from "./owner-key";
import type { ProductFormInitialData } from "./save-payload";
import type { useProductAssets } from "./use-product-assets";
import type { useProductBarcodes } from "./use-product-barcodes";

/** Adds finished uploads and pictures from the studio to the form, and resumes interrupted uploads. */
export function useGatheredImages(
  ownerKey: string,
  { assets, resumeUploads }: ReturnType<typeof useProductAssets>,
  setValues: Dispatch<SetStateAction<ProductFormValues>>,
) {
  const studioKey = studioProductKey(ownerKey);
  const queued = useProductImageDraftStore((state) => state.queuedByProductId[studioKey]);
  const clearQueue = useProductImageDraftStore((state) => state.clearQueuedImages);
  const areUploadsRestored = useRestored(useAssetStore);
  useEffect(() => {
    if (areUploadsRestored) resumeUploads();
  }, [areUploadsRestored, resumeUploads]);
  useEffect(() => {
    setValues((held) => {
      const images = mergeUploadedAssets(held.images, assets);
      return images === held.images ? held : { ...held, images };
    });
  }, [assets, setValues]);
  useEffect(() => {
    if (!queued?.length) return;
    setValues((held) => ({ ...held, images: mergeQueuedImages(held.images, queued) }));
    clearQueue(studioKey);
  }, [queued, clearQueue, studioKey, setValues]);
}

/**
 * Resets the list of further barcodes to those of the saved product. The list outlives the form, so without a reset,
 * the next save could restore barcodes that were deleted elsewhere in the meantime.
 */
export function useSavedBarcodes(
  initialData: ProductFormInitialData | undefined,
  { barcodes, addBarcode, clearBarcodes }: ReturnType<typeof useProductBarcodes>,
) {
  const start = useRef({ initialData, barcodes, addBarcode, clearBarcodes });
  useEffect(() => {
    const { initialData: product, barcodes: below, addBarcode: add, clearBarcodes: clear } = start.current;
    if (!product) return;
    clear();
    for (const code of furtherBarcodesOf(product)) add(code, "manual");
    // Restore the previous list when the form closes: a notification may have opened it on top of another form of the
    // same product, which still needs that list.
    return () => {
      clear();
      for (const { value, type } of below) add(value, type);
    };
  }, []);
}
