/*
 * Decides whether the virtual model flow may move on, and turns its choices into the input of a
 * run. Each step has a check that returns a sentence for the user or null, and the last step runs
 * them all. The run input is built only after that same full check passes, so the button and the
 * request follow one set of rules.
 */
import type { StudioOperation } from "@/domain/studio/operations";
import type { StudioRunInput } from "@/domain/studio/run";
import { PRODUCT_IMAGE_RATIO } from "@/records/products/image-rules";
import type { StudioInputImage } from "../../uploads/upload-queue";
import { operationBlocker, photosBlocker, productPhotosBlocker } from "../blockers";

/** The `modelId` for a photo of the user's own model, instead of a model from the library. */
export const CUSTOM_MODEL_ID = "__custom_model__";
export const VIRTUAL_MODEL_MAX_PRODUCT_PHOTOS = 3;

type Photo = Pick<StudioInputImage, "id" | "status">;
type Preset = { id: string };

export type VirtualModelChoice = { modelId: string; poseId: string; backgroundId: string; note: string };

export type VirtualModelFlowInput = {
  products: readonly Photo[];
  choice: VirtualModelChoice;
  /**
   * Matters only while `choice.modelId` is `CUSTOM_MODEL_ID`; otherwise a picked photo is neither
   * checked nor sent.
   */
  customModel: Photo | null;
  models: readonly Preset[];
  /** If the library has no poses, none has to be chosen. The same applies to `backgrounds`. */
  poses: readonly Preset[];
  backgrounds: readonly Preset[];
  operation: StudioOperation | null | undefined;
};

/**
 * False for an empty list, so callers that accept an empty library test the length first.
 */
const holds = (list: readonly Preset[], wanted: string) => list.some(({ id }) => id === wanted);

/**
 * The keys are step names, and `getVirtualModelStepBlocker` looks them up by string.
 */
const BLOCKERS = {
  PRODUCT: ({ products }: VirtualModelFlowInput) => productPhotosBlocker(products),
  MODEL: ({ choice, customModel, models }: VirtualModelFlowInput) => {
    if (choice.modelId !== CUSTOM_MODEL_ID) {
      // An id that is no longer in the library counts as not chosen. Unlike poses and backgrounds,
      // an empty model list still blocks, unless the user brings their own photo.
      return holds(models, choice.modelId) ? null : "یک مدل انتخاب کنید.";
    }
    return customModel ? photosBlocker([customModel], "عکس مدل") : "عکس مدل خودتان را انتخاب کنید.";
  },
  POSE: ({ choice, poses }: VirtualModelFlowInput) =>
    poses.length === 0 || holds(poses, choice.poseId) ? null : "یک ژست انتخاب کنید.",
  SCENE: ({ choice, backgrounds }: VirtualModelFlowInput) =>
    backgrounds.length === 0 || holds(backgrounds, choice.backgroundId) ? null : "یک صحنه انتخاب کنید.",
};

/** Returns why the user cannot continue from a step yet, or null. SCENE starts the build, so it checks all steps. */
export function getVirtualModelStepBlocker(step: string, input: VirtualModelFlowInput): string | null {
  // The first sentence found wins, so the order here is the order in which problems are reported.
  // With no product and no pose, the user reads about the product first.
  if (step === "SCENE") {
    return (
      BLOCKERS.PRODUCT(input) ??
      BLOCKERS.MODEL(input) ??
      BLOCKERS.POSE(input) ??
      BLOCKERS.SCENE(input) ??
      operationBlocker(input.operation, "مدل مجازی")
    );
  }
  // `Object.hasOwn` keeps inherited names such as "toString" from being taken for a step. Steps
  // without a check never block.
  return Object.hasOwn(BLOCKERS, step) ? BLOCKERS[step as keyof typeof BLOCKERS](input) : null;
}

export function buildVirtualModelRunInput(input: VirtualModelFlowInput): StudioRunInput | null {
  // The lines below rely on this check, for example when they read `products[0]`.
  if (getVirtualModelStepBlocker("SCENE", input)) return null;
  const { products, choice, customModel, poses, backgrounds } = input;
  const prompt = choice.note.trim();
  // Optional parts are left out instead of being sent empty. With no poses in the library, a
  // leftover `poseId` of "front" adds no `posePresetId`.
  return {
    operationType: "VIRTUAL_MODEL",
    inputAssetId: products[0].id,
    inputAssetIds: products.map(({ id }) => id),
    virtualModel: {
      ...(choice.modelId === CUSTOM_MODEL_ID
        ? { modelAssetId: customModel?.id }
        : { modelPresetId: choice.modelId }),
      ...(holds(poses, choice.poseId) ? { posePresetId: choice.poseId } : {}),
      ...(holds(backgrounds, choice.backgroundId) ? { backgroundPresetId: choice.backgroundId } : {}),
    },
    ...(prompt ? { prompt } : {}),
    aspectRatio: PRODUCT_IMAGE_RATIO,
  };
}
