import { useState } from "react";
import { useStudioSocialPresets } from "../../samples/social-presets";
import { keepOrFirst } from "../blockers";
import { CUSTOM_STORY_ID } from "./story-rules";

/** The chosen design, held against the list of now: a choice that is not in it yet counts once it is. */
export function useStoryDesign(launchPresetId: string | null) {
  const query = useStudioSocialPresets("STORY");
  const presets = query.data ? [...query.data.samples, ...query.data.myPrompts] : [];
  const [chosenId, choose] = useState(launchPresetId ?? "");
  const [brief, setBrief] = useState("");
  const presetId = chosenId === CUSTOM_STORY_ID ? chosenId : keepOrFirst(chosenId, presets);
  return {
    query,
    presets,
    presetId,
    /** Null for the described one. */
    preset: presets.find(({ id }) => id === presetId) ?? null,
    brief,
    choose,
    setBrief,
  };
}

export type StoryDesign = ReturnType<typeof useStoryDesign>;
