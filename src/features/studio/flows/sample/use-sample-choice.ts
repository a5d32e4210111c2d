/*
 * Keeps the user's raw choices as React state and derives from them, on each render, what is
 * really selected. The raw sample id is checked against the examples the server offers at that
 * moment, so the selection stays valid when the list loads late or changes. The resulting `state`
 * is what the blocker and the run builder read.
 */
import { useState } from "react";
import { isBlankStageSample } from "@/domain/studio/blank-stage";
import { useStudioOperations } from "../../operations";
import type { StudioInputImage } from "../../uploads/upload-queue";
import { keepOrFirst } from "../blockers";
import { type StudioAspectRatio, sampleAspectRatio } from "./aspect-ratio";
import type { RestoredSampleChoices } from "./restore-sample-choices";
import {
  BLANK_SAMPLE_ID,
  CUSTOM_SAMPLE_ID,
  type SampleFlowMode,
  type SampleFlowState,
  type StagingColor,
} from "./sample-choices";

type SampleChoiceOptions = {
  mode: SampleFlowMode;
  products: readonly StudioInputImage[];
  launchExampleId: string | null;
};

/**
 * The user's choices in a sample flow. If no sample is chosen, or the server no longer offers the chosen one, the first
 * sample is selected.
 */
export function useSampleChoice({ mode, products, launchExampleId }: SampleChoiceOptions) {
  const operations = useStudioOperations();
  const operation = operations.data?.find(({ operationType }) => operationType === mode);
  // Empty while the operations load or when the server doesn't list this mode.
  const examples = operation?.exampleCards ?? [];

  // The launch id is just the initial value; a later change of the prop has no effect.
  const [chosenId, setChosenId] = useState(launchExampleId ?? "");
  const [prompt, setPrompt] = useState("");
  const [color, setColor] = useState<StagingColor>("NONE");
  /** Null: use the sample's ratio. */
  const [ownRatio, setOwnRatio] = useState<StudioAspectRatio | null>(null);

  const isStaging = mode === "PRODUCT_STAGING";
  // Limited to stagings, so a banner sample with the same tag isn't treated as a white stage.
  const blankCard = isStaging ? examples.find(isBlankStageSample) : undefined;
  // Derived rather than written back, so `chosenId` survives while the examples are still loading
  // and takes effect once they arrive.
  const sampleId = (() => {
    if (chosenId === CUSTOM_SAMPLE_ID) return chosenId;
    // The app's white stage gives way to the server's as soon as there is one. In a banner flow
    // this id has no meaning and falls through to the first sample.
    if (isStaging && chosenId === BLANK_SAMPLE_ID) return blankCard?.id ?? chosenId;
    return keepOrFirst(chosenId, examples);
  })();
  const card = examples.find(({ id }) => id === sampleId) ?? null;
  // The user's own ratio wins over the sample's; with neither, the result is "3:1".
  const aspectRatio = ownRatio ?? sampleAspectRatio(card);

  const state: SampleFlowState = {
    mode,
    products,
    sampleId,
    examples,
    prompt,
    color,
    aspectRatio,
    operation,
  };
  // `isWhiteStage` covers both the app's white stage and the server's, while `card` is null for
  // the app's.
  return {
    operations,
    state,
    card,
    blankCard,
    aspectRatio,
    isWhiteStage: sampleId === BLANK_SAMPLE_ID || (blankCard !== undefined && sampleId === blankCard.id),
    choose(id: string) {
      setChosenId(id);
      // A ratio picked for the previous sample must not stick to the new one. Prompt and colour
      // are kept.
      setOwnRatio(null);
    },
    setPrompt,
    setColor,
    setAspectRatio: setOwnRatio,
    // Sets all four choices at once, so nothing from before the restore remains. A restored sample
    // that is no longer offered is replaced by the rule above.
    restore(choices: RestoredSampleChoices) {
      setChosenId(choices.sampleId);
      setPrompt(choices.prompt);
      setColor(choices.color);
      setOwnRatio(choices.aspectRatio);
    },
  };
}

export type SampleChoice = ReturnType<typeof useSampleChoice>;
