import { useState } from "react";
import { useStudioSocialPresets } from "../../samples/social-presets";
import { keepOrFirst } from "../blockers";
import { CUSTOM_STORY_ID } from "./story-rules";

/**
 * The chosen design and the list of designs. If no design is chosen, or the chosen one is not in the list, the first
 * one is selected.
 */
export function useStoryDesign(launchPresetId: string | null) {
  const query = useStudioSocialPresets("STORY");
  const presets = query.data ? [...query.data.samples, ...query.data.myPrompts] : [];
  const [chosenId, choose] = useState(launchPresetId ?? "");
  const [brief, setBrief] = useState("");
  // The cached list may lack a new design. Keep the choice until the current list has loaded.
  const isAwaited = chosenId !== "" && query.isPlaceholderData;
  const presetId = isAwaited || chosenId === CUSTOM_STORY_ID ? chosenId : keepOrFirst(chosenId, presets);
  return {
    query,
    presets,
    presetId,
    /** Null if the user describes the design, or while the list does not contain the chosen one. */
    preset: presets.find(({ id }) => id === presetId) ?? null,
    brief,
    choose,
    setBrief,
  };
}

export type StoryDesign = ReturnType<typeof useStoryDesign>;
