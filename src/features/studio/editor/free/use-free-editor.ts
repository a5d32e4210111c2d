/*
 * Joins the draft store, the server queries and the run into the single object that the editor's
 * components receive. `work` is the centre: user choices change it, an effect saves it as a draft,
 * and its `runId` decides which run is loaded. Starting a run goes through `useGenerate`, which
 * hands the new run back to be stored in `work`.
 */
import { useEffect, useState } from "react";
import { useBusinessStore } from "@/core/session/business-store";
import type { StudioEditorOptions } from "@/domain/studio/operations";
import { studioDraftKey } from "../../drafts/draft-key";
import { useStudioDraftStore } from "../../drafts/drafts-store";
import { useStudioOperations } from "../../operations";
import { useStudioVirtualPresets } from "../../samples/presets";
import type { EditorLaunch } from "../editor-params";
import { defaultEditorAspectRatio } from "./editor-ratio";
import { type EditorWork, imageOfRun, startOfWork } from "./editor-work";
import { useEditorImage } from "./use-editor-image";
import { useEditorRun } from "./use-editor-run";
import { useGenerate } from "./use-generate";

/**
 * Gives undefined both when the list has not loaded and when it lacks the id.
 */
const byId = <Item extends { id: string }>(items: readonly Item[] | undefined, id: string) =>
  items?.find((item) => item.id === id);

/** State of the free editor: the user's choices, one photo and one run. */
export function useFreeEditor(launch: EditorLaunch) {
  const businessId = useBusinessStore(({ currentBusinessId }) => currentBusinessId);
  const draftKey = studioDraftKey(businessId, launch.sourceProductId, launch.inputAssetId);
  // The draft is read once, on the first render. Using `getState` instead of subscribing means
  // that the saves below cause no new render here.
  const [work, setWork] = useState(() =>
    startOfWork(launch, useStudioDraftStore.getState().imageDrafts[draftKey]),
  );
  const change = (fields: Partial<EditorWork>) => setWork((current) => ({ ...current, ...fields }));
  useEffect(() => {
    const { imageDrafts, saveImageDraft } = useStudioDraftStore.getState();
    // If the editor was opened with an existing run, its state must not overwrite the draft of unfinished work.
    if (!work.image || launch.runId) return;
    // Keep the draft's `requestIdentity` and `requestKey`, because the last request may still need a retry.
    saveImageDraft(draftKey, { ...imageDrafts[draftKey], ...work });
  }, [work, draftKey, launch.runId]);

  const editorRun = useEditorRun(work.runId);
  const { run, setStageView } = editorRun;
  // Fills in the photo of an editor that was opened with a run and has none yet. A photo that is
  // already there is kept, so reloading the run cannot replace it.
  useEffect(() => {
    if (run) setWork((current) => (current.image ? current : { ...current, image: imageOfRun(run, null) }));
  }, [run]);

  const operations = useStudioOperations();
  const presets = useStudioVirtualPresets();
  const { mode, options } = work;
  const cardsOf = (type: string) =>
    operations.data?.find(({ operationType }) => operationType === type)?.exampleCards;
  // Looked up for all tools, whatever the mode. `useGenerate` compares these with the selected ids
  // to find a selection that is no longer in the lists.
  const chosen = {
    productExample: byId(cardsOf("PRODUCT_STAGING"), options.selectedProductExampleId),
    bannerExample: byId(cardsOf("BANNER_SLIDER"), options.selectedBannerExampleId),
    virtualModel: byId(presets.data, options.selectedVirtualModelId),
    virtualBackground: byId(presets.data, options.selectedVirtualBackgroundId),
    virtualPose: byId(presets.data, options.selectedVirtualPoseId),
  };
  // The user's ratio wins. The default is worked out on each render and not stored in `work`, so
  // it can follow a change of tool, sample or photo.
  const aspectRatio =
    work.aspectRatio ??
    defaultEditorAspectRatio({
      mode,
      options,
      ...chosen,
      input: work.image ?? {},
      runInput: run?.inputAsset,
    });

  // A new photo drops the run, because the old output does not belong to it. With `runId` null,
  // `useEditorRun` returns no run and no output.
  const image = useEditorImage((next) => {
    setStageView("original");
    change({ image: next, runId: null });
  });
  const operation = operations.data?.find(({ operationType }) => operationType === mode);
  const generate = useGenerate({
    work,
    aspectRatio,
    operation,
    chosen,
    draftKey,
    isUploading: image.isUploading,
    // The view goes back to the original until the new output arrives. Setting `runId` makes
    // `useEditorRun` load the run, and it reports the run as live even before the first answer, so
    // `isGenerating` does not end in between.
    onStarted(started) {
      setStageView("original");
      setWork((current) => ({
        ...current,
        runId: started.id,
        image: imageOfRun(started, current.image),
      }));
    },
  });

  return {
    work,
    change,
    // Merges single options into the latest state. Passing `options` to `change` would replace the
    // whole object instead.
    setOptions: (fields: Partial<StudioEditorOptions>) =>
      setWork((current) => ({ ...current, options: { ...current.options, ...fields } })),
    aspectRatio,
    operations,
    operation,
    presets,
    image,
    editorRun,
    isGenerating: generate.isSending || editorRun.isLive,
    handleGenerate: () => void generate.handleGenerate(),
    reason: generate.reason,
  };
}

/**
 * Derived from the return value, so the settings components see a change to it at compile time.
 */
export type FreeEditorState = ReturnType<typeof useFreeEditor>;
