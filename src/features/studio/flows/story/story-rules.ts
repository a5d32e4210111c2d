import type { StudioOperation } from "@/domain/studio/operations";
import type { StudioProductContext, StudioRunInput, StudioSocialContent } from "@/domain/studio/run";
import { validateStudioSocialContent } from "../../drafts/social-content";
import type { StudioContentRequest } from "../../samples/presets";
import type { StudioSocialPreset } from "../../samples/social-preset";
import type { StudioInputImage } from "../../uploads/upload-queue";
import { operationBlocker, productPhotosBlocker } from "../blockers";

export const STORY_MAX_PHOTOS = 4;

/** Selected when the user describes the design instead of choosing one. */
export const CUSTOM_STORY_ID = "__custom_story__";

/** Which details of the shop are shown on a story. */
export type StoryBrand = { logo: boolean; title: boolean; phone: boolean; address: boolean };

export type StoryFlowInput = {
  products: readonly Pick<StudioInputImage, "id" | "status">[];
  /** The id of one of `presets`, or `CUSTOM_STORY_ID`; "" for none. */
  presetId: string;
  presets: readonly StudioSocialPreset[];
  brief: string;
  productName: string;
  productDetails: string;
  content: StudioSocialContent | null;
  brand: StoryBrand;
  /** The logo picked in the post and story editor. Null if there is none, or if the brand kit's logo is used. */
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

/** Returns why the user cannot continue from a step yet, or null. Also checks the steps before it. */
export function getStoryStepBlocker(step: string, input: StoryFlowInput): string | null {
  const photos = productPhotosBlocker(input.products);
  if (photos || step === "PRODUCT") return photos;
  const design = designBlocker(input);
  if (design || step !== "TEXT") return design;
  return textBlocker(input);
}

/** Returns the name and details that the user typed for the product; empty if there are none. */
export function storyProductContexts({
  products,
  productName,
  productDetails,
}: StoryFlowInput): StudioProductContext[] {
  const [name, details] = [productName.trim(), productDetails.trim()];
  return name || details ? [{ name, details, inputAssetIds: products.map(({ id }) => id) }] : [];
}

const chosenDesign = ({ presetId, presets }: StoryFlowInput) => presets.find(({ id }) => id === presetId);

/** Returns the request to write the text, or null until the photos are uploaded and a design is chosen or described. */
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
