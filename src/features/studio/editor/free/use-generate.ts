import { useRef } from "react";
import {
  STUDIO_NO_SAMPLE_ID,
  type StudioExampleCard,
  type StudioOperation,
} from "@/domain/studio/operations";
import type { StudioRun } from "@/domain/studio/run";
import { generateUuidV7 } from "@/domain/uuid";
import { PRODUCT_IMAGE_RATIO } from "@/records/products/image-rules";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { useStudioDraftStore } from "../../drafts/drafts-store";
import { buildStudioRunPayload, canGenerateStudio } from "../../flows/run-payload";
import { useCreateStudioRun } from "../../runs/actions";
import type { StudioVirtualPreset } from "../../samples/presets";
import { supportsAspectRatioChoice } from "./editor-ratio";
import type { EditorDraft, EditorWork } from "./editor-work";

type GenerateOptions = {
  work: EditorWork;
  /** Chosen by the user, or the default. */
  aspectRatio: string;
  operation: StudioOperation | undefined;
  chosen: {
    productExample?: StudioExampleCard;
    bannerExample?: StudioExampleCard;
    virtualModel?: StudioVirtualPreset;
    virtualBackground?: StudioVirtualPreset;
    virtualPose?: StudioVirtualPreset;
  };
  draftKey: string;
  isUploading: boolean;
  onStarted: (run: StudioRun) => void;
};

/**
 * Returns `handleGenerate`, which starts a run, and the `reason` if no run can start. A retry with unchanged choices
 * reuses the idempotency key.
 */
export function useGenerate({
  work,
  aspectRatio,
  operation,
  chosen,
  draftKey,
  isUploading,
  onStarted,
}: GenerateOptions) {
  const create = useCreateStudioRun();
  const isSending = useRef(false);
  const { mode, options, image } = work;
  // A selected sample or model that is not in the loaded lists would be missing from the request, and the server would
  // make a different picture. So treat it as not selected.
  const ifFound = (id: string, found: unknown) => (found || id === STUDIO_NO_SAMPLE_ID ? id : "");
  const check = canGenerateStudio({
    ...options,
    selectedProductExampleId: ifFound(options.selectedProductExampleId, chosen.productExample),
    selectedBannerExampleId: ifFound(options.selectedBannerExampleId, chosen.bannerExample),
    selectedVirtualModelId: ifFound(options.selectedVirtualModelId, chosen.virtualModel),
    hasInputAsset: Boolean(image?.id),
    operation,
    mode,
  });

  async function handleGenerate() {
    if (isSending.current || isUploading || create.isPending) return;
    if (!check.ok) return void Toast.show({ type: "error", text1: "خطا", text2: check.reason });
    if (!image) return;

    const fields = buildStudioRunPayload({
      ...chosen,
      mode,
      aspectRatio: supportsAspectRatioChoice(mode) ? aspectRatio : PRODUCT_IMAGE_RATIO,
      options,
    });
    const order = { operationType: mode, inputAssetId: image.id, ...fields };
    const identity = JSON.stringify(order);
    const { imageDrafts, saveImageDraft } = useStudioDraftStore.getState();
    const sent: EditorDraft = imageDrafts[draftKey] ?? {};
    const key = (sent.requestIdentity === identity && sent.requestKey) || generateUuidV7();
    // Save the key before sending, so that a retry after a crash reuses it.
    saveImageDraft(draftKey, { ...work, requestIdentity: identity, requestKey: key });

    isSending.current = true;
    haptic.impact();
    try {
      const run = await create.mutateAsync({ idempotencyKey: key, ...order });
      saveImageDraft(draftKey, work);
      onStarted(run);
    } catch {
      // `useCreateStudioRun` has already shown the error.
    } finally {
      isSending.current = false;
    }
  }

  return { handleGenerate, isSending: create.isPending, reason: check.ok ? null : check.reason };
}
