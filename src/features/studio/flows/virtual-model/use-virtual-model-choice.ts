import { useState } from "react";
import type { StudioRun, StudioRunInput } from "@/domain/studio/run";
import { type StudioVirtualPreset, useStudioVirtualPresets } from "../../samples/presets";
import type { StudioUploads } from "../../uploads/use-studio-uploads";
import { keepOrFirst } from "../blockers";
import { sortByStudioPresetUsage, useStudioPresetUsageStore } from "../presets/preset-usage";
import { CUSTOM_MODEL_ID, type VirtualModelChoice } from "./virtual-model-rules";

/** The scope of each list in `useStudioPresetUsageStore`. Each list is sorted by its own usage counts. */
const SCOPES = { models: "virtual-models", poses: "virtual-poses", backgrounds: "virtual-backgrounds" };

const asItem = ({ id, name, previewUrl, tags }: StudioVirtualPreset) => ({
  id,
  title: name,
  imageUrl: previewUrl,
  tags,
});

/**
 * Holds the user's choices. If no model, pose or background is chosen, or the chosen one no longer exists, the first in
 * its list is used.
 */
export function useVirtualModelChoice(launchModelId: string | null, { model, setModel }: StudioUploads) {
  const library = useStudioVirtualPresets();
  const usage = useStudioPresetUsageStore((store) => store.usage);
  const record = useStudioPresetUsageStore((store) => store.record);
  const [chosen, setChosen] = useState<VirtualModelChoice>({
    modelId: launchModelId ?? "",
    poseId: "",
    backgroundId: "",
    note: "",
  });
  const change = (part: Partial<VirtualModelChoice>) => setChosen((current) => ({ ...current, ...part }));

  const listOf = (kind: RegExp, scope: string) =>
    sortByStudioPresetUsage(
      (library.data ?? []).filter((preset) => kind.test(preset.kind)).map(asItem),
      usage[scope],
    );
  const models = listOf(/^VIRTUAL_MODEL$/, SCOPES.models);
  const poses = listOf(/POSE/, SCOPES.poses);
  const backgrounds = listOf(/BACKGROUND|SCENE/, SCOPES.backgrounds);

  const choice: VirtualModelChoice = {
    modelId: chosen.modelId === CUSTOM_MODEL_ID ? chosen.modelId : keepOrFirst(chosen.modelId, models),
    poseId: keepOrFirst(chosen.poseId, poses),
    backgroundId: keepOrFirst(chosen.backgroundId, backgrounds),
    note: chosen.note,
  };
  return {
    library,
    models,
    poses,
    backgrounds,
    choice,
    change,
    customModel: model,
    /** Call this when a build has started. Counts its presets as used, because the lists show the most used first. */
    recordUse({ virtualModel }: StudioRunInput) {
      const { modelPresetId, posePresetId, backgroundPresetId } = virtualModel ?? {};
      // Counting may reorder the lists. Presets that were selected only because they came first must stay selected, so
      // store them as if the user had chosen them, unless the user has changed something since the build started.
      setChosen((current) => (current === chosen ? choice : current));
      if (modelPresetId) record(SCOPES.models, [modelPresetId]);
      if (posePresetId) record(SCOPES.poses, [posePresetId]);
      if (backgroundPresetId) record(SCOPES.backgrounds, [backgroundPresetId]);
    },
    restore({ virtualSelection, contextAssets, prompt }: StudioRun) {
      const { modelAssetId, modelPresetId, posePresetId, backgroundPresetId } = virtualSelection ?? {};
      const photo = contextAssets.find(({ asset }) => modelAssetId && asset.id === modelAssetId)?.asset;
      const modelId = modelAssetId ? CUSTOM_MODEL_ID : modelPresetId;
      change({
        ...(modelId ? { modelId } : {}),
        ...(posePresetId ? { poseId: posePresetId } : {}),
        ...(backgroundPresetId ? { backgroundId: backgroundPresetId } : {}),
        note: prompt ?? "",
      });
      if (photo?.url) setModel({ id: photo.id, url: photo.url });
    },
  };
}

export type VirtualModelChoices = ReturnType<typeof useVirtualModelChoice>;
