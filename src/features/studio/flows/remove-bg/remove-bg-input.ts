/*
 * Checks whether a background removal can start and builds its request. `buildRemoveBgRunInput`
 * asks `getRemoveBgBlocker` first, so no input exists while a reason to wait is shown.
 */
import { DEFAULT_STUDIO_OPTIONS, type StudioOperation } from "@/domain/studio/operations";
import type { StudioRunInput } from "@/domain/studio/run";
import { PRODUCT_IMAGE_RATIO } from "@/records/products/image-rules";
import type { StudioInputImage } from "../../uploads/upload-queue";
import { operationBlocker, productPhotosBlocker } from "../blockers";
import { buildStudioRunPayload } from "../run-payload";

export type RemoveBgMode = "transparent" | "white";

export type RemoveBgFlowState = {
  products: readonly Pick<StudioInputImage, "id" | "status">[];
  mode: RemoveBgMode;
  operation: StudioOperation | null | undefined;
};

/**
 * Returns the reason why the run cannot start, or null. Problems with the photos are reported
 * before those of the operation, and the mode never blocks.
 */
export const getRemoveBgBlocker = ({ products, operation }: RemoveBgFlowState): string | null =>
  productPhotosBlocker(products) ?? operationBlocker(operation, "حذف پس‌زمینه");

export function buildRemoveBgRunInput(state: RemoveBgFlowState): StudioRunInput | null {
  const [photo] = state.products;
  // An empty list has no first photo, so it gives null as well; photos after the first are
  // ignored.
  if (!photo || getRemoveBgBlocker(state)) return null;
  return {
    operationType: "REMOVE_BG",
    inputAssetId: photo.id,
    ...buildStudioRunPayload({
      mode: "REMOVE_BG",
      aspectRatio: PRODUCT_IMAGE_RATIO,
      options: { ...DEFAULT_STUDIO_OPTIONS, removeBgMode: state.mode },
    }),
  };
}
