import type { StudioOperation } from "@/domain/studio/operations";
import type { StudioProductContext, StudioRunInput, StudioSocialContent } from "@/domain/studio/run";
import { validateStudioSocialContent } from "../../drafts/social-content";
import type { StudioContentRequest } from "../../samples/presets";
import type { StudioSocialPreset } from "../../samples/social-preset";
import type { StudioInputImage } from "../../uploads/upload-queue";
import { operationBlocker, productPhotosBlocker } from "../blockers";

export const STORY_MAX_PHOTOS = 4;

/** The user describes the design. */
export const CUSTOM_STORY_ID = "__custom_story__";

/** What of the shop stands on a story. */
export type StoryBrand = { logo: boolean; title: boolean; phone: boolean; address: boolean };

export type StoryFlowInput = {
  products: readonly Pick<StudioInputImage, "id" | "status">[];
  /** Of a design in the list, or of the described one; "" for none. */
  presetId: string;
  presets: readonly StudioSocialPreset[];
  brief: string;
  productName: string;
  productDetails: string;
  content: StudioSocialContent | null;
  brand: StoryBrand;
  /** A logo that was picked for stories, when the server knows of no other. */
  logoAssetId: string | null;
  operation: StudioOperation | null | undefined;
};

function designBlocker({ presetId, presets, brief }: StoryFlowInput): string | null {
  if (presetId === CUSTOM_STORY_ID) return brief.trim() ? null : "طرح دلخواه استوری را توضیح دهید.";
  return presets.some(({ id }) => id === presetId) ? null : "یک طرح انتخاب کنید.";
}

function textBlocker({ content, operation }: StoryFlowInput): string | null {
  if (!content) return "متن استوری هنوز آماده نشده است.";
  return validateStudioSocialContent(content) ?? operationBlocker(operation, "ساخت استوری");
}

/** Why the user cannot go on from a step yet, or null. Each step needs what the ones before it need. */
export function getStoryStepBlocker(step: string, input: StoryFlowInput): string | null {
  const photos = productPhotosBlocker(input.products);
  if (photos || step === "PRODUCT") return photos;
  const design = designBlocker(input);
  if (design || step !== "TEXT") return design;
  return textBlocker(input);
}

/** What the user tells of the product, if anything. */
export function storyProductContexts({
  products,
  productName,
  productDetails,
}: StoryFlowInput): StudioProductContext[] {
  const [name, details] = [productName.trim(), productDetails.trim()];
  return name || details ? [{ name, details, inputAssetIds: products.map(({ id }) => id) }] : [];
}

const chosenDesign = ({ presetId, presets }: StoryFlowInput) => presets.find(({ id }) => id === presetId);

/** The order for the text, or null while the photos or the design are missing. */
export function buildStoryPrepareInput(input: StoryFlowInput): StudioContentRequest | null {
  if (getStoryStepBlocker("SAMPLE", input)) return null;
  const prompt = input.brief.trim();
  const design = chosenDesign(input);
  return {
    products: storyProductContexts(input),
    ...(prompt ? { prompt } : {}),
    ...(design ? { promptPresetId: design.id } : {}),
    socialFormat: "STORY",
  };
}

export function buildStoryRunInput(input: StoryFlowInput): StudioRunInput | null {
  const { content, products, brand, logoAssetId } = input;
  if (!content || getStoryStepBlocker("TEXT", input)) return null;
  const prompt = input.brief.trim();
  const design = chosenDesign(input);
  const ownLogo = brand.logo ? logoAssetId : null;
  return {
    operationType: "SOCIAL_CONTENT",
    socialFormat: "STORY",
    inputAssetIds: products.map(({ id }) => id),
    products: storyProductContexts(input),
    socialContent: {
      headline: content.headline,
      highlights: content.highlights.map((line) => line.trim()).filter(Boolean),
      caption: content.caption,
    },
    usePresetReference: Boolean(design?.previewUrl) && !design?.thumbnailOnly,
    ...(design ? { promptPresetId: design.id } : {}),
    ...(prompt ? { prompt } : {}),
    ...(ownLogo ? { logoAssetId: ownLogo } : {}),
    useBusinessLogo: brand.logo && !ownLogo,
    includeBusinessTitle: brand.title,
    includeBusinessPhone: brand.phone,
    includeBusinessAddress: brand.address,
  };
}
