import type { StudioEditorOptions, StudioExampleCard, StudioOperationType } from "@/domain/studio/operations";
import { classifyAspectRatio, PRODUCT_IMAGE_RATIO } from "@/records/products/image-rules";

export const EDITOR_ASPECT_RATIO_OPTIONS = ["1:1", "2:3", "3:2", "3:1"] as const;

export type EditorAspectRatio = (typeof EDITOR_ASPECT_RATIO_OPTIONS)[number];

/** Any of these may be unknown. */
export type ImageSize = { width?: number | null; height?: number | null; aspectRatio?: string | null };

const offered = (ratio: string | null | undefined): EditorAspectRatio | undefined =>
  EDITOR_ASPECT_RATIO_OPTIONS.find((option) => option === ratio);

const fitOf = ({ width, height, aspectRatio }: ImageSize): EditorAspectRatio | undefined =>
  offered(aspectRatio) ?? offered(classifyAspectRatio(width, height));

/** True only for banners, because the free editor's other tools make product photos, which are square. */
export const supportsAspectRatioChoice = (operation: StudioOperationType): boolean =>
  operation === "BANNER_SLIDER";

type RatioChoices = {
  mode: StudioOperationType;
  options: Pick<StudioEditorOptions, "productBackgroundMode">;
  productExample?: StudioExampleCard | null;
  bannerExample?: StudioExampleCard | null;
  input: ImageSize;
  /** The input photo of the open run. Its width and height come from the server and replace those of `input`. */
  runInput?: ImageSize | null;
};

/** Returns the ratio of the sample in use, else of the photo, else 1:1. Ratios that are not offered are skipped. */
export function defaultEditorAspectRatio({
  mode,
  options,
  productExample,
  bannerExample,
  input,
  runInput,
}: RatioChoices): EditorAspectRatio {
  const followed =
    mode === "BANNER_SLIDER"
      ? bannerExample
      : mode === "PRODUCT_STAGING" && options.productBackgroundMode === "example"
        ? productExample
        : null;
  const photo = {
    aspectRatio: input.aspectRatio,
    width: runInput?.width ?? input.width,
    height: runInput?.height ?? input.height,
  };
  return (followed && fitOf(followed)) ?? fitOf(photo) ?? (PRODUCT_IMAGE_RATIO as EditorAspectRatio);
}
