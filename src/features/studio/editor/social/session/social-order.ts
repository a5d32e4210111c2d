import type { StudioSocialFormat } from "@/domain/studio/operations";
import type { StudioProductContext, StudioRunInput, StudioSocialContent } from "@/domain/studio/run";
import { contextsForSelectedImages } from "../../../drafts/social-content";
import type { StudioSocialPreset } from "../../../samples/social-preset";
import type { StudioInputImage } from "../../../uploads/upload-queue";
import { NO_SOCIAL_SAMPLE_ID, type SocialState } from "./social-state";

/** Snapshot of the user's input for a post or story, so that later changes do not affect a build in progress. */
export type SocialOrder = {
  inputAssetIds: string[];
  products: StudioProductContext[];
  presetId: string | undefined;
  prompt: string;
  format: StudioSocialFormat;
  /** Changes whenever any input for the text changes. */
  fingerprint: string;
  usePresetReference: boolean;
  logo: StudioInputImage | null;
} & Pick<
  SocialState,
  "useBusinessLogo" | "includeBusinessAddress" | "includeBusinessTitle" | "includeBusinessPhone"
>;

type Given = {
  sourceImages: readonly StudioInputImage[];
  logo: StudioInputImage | null;
  preset: StudioSocialPreset | null;
};

/**
 * Returns the prompt to send. The description is left out if its field is closed or a preset is selected, and the
 * additional prompt if it is switched off. Both stay in the state.
 */
export function socialPrompt(state: SocialState): string {
  const isDescribed = state.isDescriptionOpen && state.selectedPresetId === NO_SOCIAL_SAMPLE_ID;
  return [isDescribed ? state.extraPrompt : "", state.additionalPromptOpen ? state.additionalPrompt : ""]
    .map((text) => text.trim())
    .filter(Boolean)
    .join("\n");
}

export function socialOrderOf(state: SocialState, { sourceImages, logo, preset }: Given): SocialOrder {
  const inputAssetIds = sourceImages.map(({ id }) => id);
  const products = contextsForSelectedImages(state.products, inputAssetIds);
  const prompt = socialPrompt(state);
  const { format } = state;
  return {
    inputAssetIds,
    products,
    presetId: preset?.id,
    prompt,
    format,
    fingerprint: JSON.stringify([inputAssetIds, products, preset?.id ?? null, prompt, format]),
    usePresetReference: Boolean(preset?.previewUrl) && !preset?.thumbnailOnly,
    logo,
    useBusinessLogo: state.useBusinessLogo,
    includeBusinessAddress: state.includeBusinessAddress,
    includeBusinessTitle: state.includeBusinessTitle,
    includeBusinessPhone: state.includeBusinessPhone,
  };
}

export const trimHighlights = (content: StudioSocialContent): StudioSocialContent => ({
  ...content,
  highlights: content.highlights.map((line) => line.trim()).filter(Boolean),
});

export function socialRunInput(
  order: SocialOrder,
  content: StudioSocialContent,
  idempotencyKey: string,
): StudioRunInput {
  return {
    products: order.products,
    socialContent: trimHighlights(content),
    usePresetReference: order.usePresetReference,
    idempotencyKey,
    operationType: "SOCIAL_CONTENT",
    inputAssetIds: order.inputAssetIds,
    socialFormat: order.format,
    ...(order.presetId ? { promptPresetId: order.presetId } : {}),
    ...(order.prompt ? { prompt: order.prompt } : {}),
    ...(order.logo ? { logoAssetId: order.logo.id } : {}),
    useBusinessLogo: !order.logo && order.useBusinessLogo,
    includeBusinessAddress: order.includeBusinessAddress,
    includeBusinessTitle: order.includeBusinessTitle,
    includeBusinessPhone: order.includeBusinessPhone,
  };
}
