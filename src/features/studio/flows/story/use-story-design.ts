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
  // A design that the list of last time does not know may come with the new one: no other takes its place till then.
  const isAwaited = chosenId !== "" && query.isPlaceholderData;
  const presetId = isAwaited || chosenId === CUSTOM_STORY_ID ? chosenId : keepOrFirst(chosenId, presets);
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
