/*
 * Decides whether the user may leave a step of a sample flow, and turns the finished choices into
 * the input of a run. Both functions read one `SampleFlowState`, a plain snapshot that they don't
 * change. The builder first asks the blocker about the SAMPLE step, so input exists only for a
 * state that this step would let through.
 */
import { isBlankStageSample } from "@/domain/studio/blank-stage";
import {
  DEFAULT_STUDIO_OPTIONS,
  STUDIO_NO_SAMPLE_ID,
  type StudioEditorOptions,
  type StudioExampleCard,
  type StudioOperation,
} from "@/domain/studio/operations";
import type { StudioRunInput } from "@/domain/studio/run";
import { PRODUCT_IMAGE_RATIO } from "@/records/products/image-rules";
import type { StudioInputImage } from "../../uploads/upload-queue";
import { operationBlocker, productPhotosBlocker } from "../blockers";
import { buildStudioRunPayload } from "../run-payload";

/** Selected when the user describes the scene or banner instead of choosing a sample. */
export const CUSTOM_SAMPLE_ID = STUDIO_NO_SAMPLE_ID;
/** Selected for a plain white stage. The app offers this choice itself if the server has no such sample. */
export const BLANK_SAMPLE_ID = "__blank_stage__";

export const SAMPLE_FLOW_LABELS = {
  PRODUCT_STAGING: "استیج محصول",
  BANNER_SLIDER: "بنر و اسلایدر",
} as const;

/**
 * Derived from the labels, so a new mode starts with a new label there.
 */
export type SampleFlowMode = keyof typeof SAMPLE_FLOW_LABELS;
export type StagingColor = StudioEditorOptions["productBackgroundColor"];

export type SampleFlowState = {
  mode: SampleFlowMode;
  products: readonly Pick<StudioInputImage, "id" | "status">[];
  /** The id of one of `examples`, `CUSTOM_SAMPLE_ID` or `BLANK_SAMPLE_ID`; "" for none. */
  sampleId: string;
  examples: readonly StudioExampleCard[];
  prompt: string;
  color: StagingColor;
  aspectRatio: string;
  operation: StudioOperation | null | undefined;
};

/**
 * Checks the sample choice alone. A banner needs a description if it has no sample, while a
 * staging may go without one: an empty prompt passes for PRODUCT_STAGING and blocks for
 * BANNER_SLIDER.
 */
function sampleObjection({ mode, sampleId, examples, prompt }: SampleFlowState): string | null {
  if (sampleId === BLANK_SAMPLE_ID) return null;
  if (sampleId === CUSTOM_SAMPLE_ID) {
    return mode === "BANNER_SLIDER" && !prompt.trim() ? "طرح دلخواه بنر را توضیح دهید." : null;
  }
  // Catches both "" and an id that is no longer among the examples.
  return examples.some(({ id }) => id === sampleId) ? null : "یک نمونه انتخاب کنید.";
}

/** Returns why the user cannot continue from a step yet, or null. */
export function getSampleStepBlocker(step: string, state: SampleFlowState): string | null {
  const photos = productPhotosBlocker(state.products);
  // The photo is checked on each step, because it can be removed after the PRODUCT step was
  // passed.
  if (photos || step !== "SAMPLE") return photos;
  return sampleObjection(state) ?? operationBlocker(state.operation, SAMPLE_FLOW_LABELS[state.mode]);
}

/**
 * Returns null while anything blocks the SAMPLE step, so callers can compute it on each render.
 */
export function buildSampleRunInput(state: SampleFlowState): StudioRunInput | null {
  const { mode, products, sampleId, examples, prompt, color, aspectRatio } = state;
  const [photo] = products;
  // The blocker covers the photo too, but TypeScript needs the explicit test to know that `photo`
  // is defined.
  if (!photo || getSampleStepBlocker("SAMPLE", state)) return null;
  const isBlank = sampleId === BLANK_SAMPLE_ID;
  // Undefined for the custom and blank choices, which switches the background mode below to
  // "prompt".
  const card = examples.find(({ id }) => id === sampleId);
  const isStaging = mode === "PRODUCT_STAGING";
  // A staging ignores the state's ratio and uses the fixed product ratio. The server's own white
  // sample loses the colour but keeps the prompt: with "white" chosen and #fef3c7 set, the colour
  // goes out as "NONE". The app's white stage drops both.
  return {
    operationType: mode,
    inputAssetId: photo.id,
    ...buildStudioRunPayload({
      mode,
      aspectRatio: isStaging ? PRODUCT_IMAGE_RATIO : aspectRatio,
      options: {
        ...DEFAULT_STUDIO_OPTIONS,
        productBackgroundMode: card ? "example" : "prompt",
        selectedProductExampleId: sampleId,
        selectedBannerExampleId: sampleId,
        productBackgroundPrompt: isBlank ? "" : prompt,
        productBackgroundColor: isBlank || isBlankStageSample(card) ? "NONE" : color,
        bannerPrompt: prompt,
      },
      productExample: isStaging ? card : null,
      bannerExample: isStaging ? null : card,
    }),
  };
}
