import { BLANK_STAGE_SAMPLE_TAG } from "@/domain/studio/blank-stage";
import { STUDIO_NO_SAMPLE_ID, type StudioExampleCard } from "@/domain/studio/operations";
import type { StudioVirtualPreset } from "../../../samples/presets";

/** A sample or preset, as `ThumbStrip` and `ExampleBrowserModal` display it. */
export type StudioThumbItem = {
  id: string;
  imageUrl: string | null;
  name: string;
  tags?: string[];
  prompt?: string | null;
};

/** The option to use no sample. The user can describe the picture instead. */
export const NO_SAMPLE_THUMB: StudioThumbItem = {
  id: STUDIO_NO_SAMPLE_ID,
  imageUrl: null,
  name: "بدون نمونه",
  tags: ["اختصاصی"],
  prompt: null,
};

export const thumbOfExample = ({
  id,
  previewUrl,
  name,
  tags,
  prompt,
}: StudioExampleCard): StudioThumbItem => ({
  id,
  imageUrl: previewUrl || null,
  name,
  // This tag is internal, so users must not see it among the filters.
  tags: tags.filter((tag) => tag !== BLANK_STAGE_SAMPLE_TAG),
  prompt,
});

export const thumbOfPreset = ({ id, previewUrl, name, tags }: StudioVirtualPreset): StudioThumbItem => ({
  id,
  imageUrl: previewUrl,
  name,
  tags,
});
