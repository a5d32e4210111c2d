import { useMutation, useQuery } from "@tanstack/react-query";
import type { StudioSocialFormat } from "@/domain/studio/operations";
import type { StudioProductContext, StudioSocialContent } from "@/domain/studio/run";
import { toPreviewUrl } from "../preview-url";
import { studioKeys } from "../query-keys";
import { fetchStudioPayload } from "../requests";

/** Something to open the studio with, shown at its top. */
export type StudioHomeSlide = { id: string; title: string; imageUrl: string | null; action: string };

export function useStudioHomeSlides() {
  return useQuery({
    queryKey: studioKeys.homeSlides(),
    queryFn: async () => {
      const slides = (await fetchStudioPayload(
        "/v0/assets/studio/home-slides",
        { method: "GET" },
        "خطا در دریافت اسلایدهای استودیو",
      )) as StudioHomeSlide[];
      return slides.map((slide) => ({
        ...slide,
        imageUrl: slide.imageUrl ? toPreviewUrl(slide.imageUrl) : null,
      }));
    },
    staleTime: 0,
  });
}

/** A person, a pose or a scene of the virtual-model library. */
export type StudioVirtualPreset = {
  id: string;
  name: string;
  /** "VIRTUAL_MODEL", "VIRTUAL_POSE" or "VIRTUAL_BACKGROUND". */
  kind: string;
  previewUrl: string | null;
  tags: string[];
};

export function useStudioVirtualPresets() {
  return useQuery({
    queryKey: studioKeys.virtualPresets(),
    queryFn: async () => {
      const presets = (await fetchStudioPayload(
        "/v0/assets/studio/virtual-presets",
        { method: "GET" },
        "خطا در دریافت کتابخانه مدل مجازی",
      )) as StudioVirtualPreset[];
      return presets.map((preset) => ({
        ...preset,
        previewUrl: preset.previewUrl ? toPreviewUrl(preset.previewUrl) : null,
      }));
    },
    staleTime: 5 * 60_000,
  });
}

export type StudioContentRequest = {
  products: StudioProductContext[];
  prompt?: string;
  promptPresetId?: string;
  socialFormat: StudioSocialFormat;
  /** The text so far, when another version of it is wanted. */
  existingContent?: StudioSocialContent;
};

export type PreparedStudioContent = { content: StudioSocialContent; warning?: string };

/** Has the server write the text of a post or story. */
export function usePrepareStudioContent() {
  return useMutation({
    mutationFn: async (request: StudioContentRequest) =>
      (await fetchStudioPayload(
        "/v0/assets/studio/content/prepare",
        { method: "POST", body: JSON.stringify(request) },
        "آماده‌سازی متن ناموفق بود",
      )) as PreparedStudioContent,
  });
}
