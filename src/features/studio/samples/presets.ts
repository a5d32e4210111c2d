import { useMutation, useQuery } from "@tanstack/react-query";
import { record, rows } from "@/core/http/shape";
import type { StudioSocialFormat } from "@/domain/studio/operations";
import type { StudioProductContext, StudioSocialContent } from "@/domain/studio/run";
import { toPreviewUrl } from "../preview-url";
import { studioKeys } from "../query-keys";
import { fetchStudio } from "../requests";
import { readContent } from "../runs/read-run";

/** A slide at the top of the studio's start screen. `action` names the tool that it opens. */
export type StudioHomeSlide = { id: string; title: string; imageUrl: string | null; action: string };

export function useStudioHomeSlides() {
  return useQuery({
    queryKey: studioKeys.homeSlides(),
    queryFn: async () => {
      const slides = await fetchStudio(
        "/v0/assets/studio/home-slides",
        { method: "GET" },
        "خطا در دریافت اسلایدهای استودیو",
        rows<StudioHomeSlide>(),
      );
      return slides.map((slide) => ({
        ...slide,
        imageUrl: slide.imageUrl ? toPreviewUrl(slide.imageUrl) : null,
      }));
    },
    staleTime: 0,
  });
}

/** A person, a pose or a background from the virtual-model library. */
export type StudioVirtualPreset = {
  id: string;
  name: string;
  /** Such as "VIRTUAL_MODEL", "VIRTUAL_POSE" or "VIRTUAL_BACKGROUND". The server may send other kinds, too. */
  kind: string;
  previewUrl: string | null;
  tags: string[];
};

export function useStudioVirtualPresets() {
  return useQuery({
    queryKey: studioKeys.virtualPresets(),
    queryFn: async () => {
      const presets = await fetchStudio(
        "/v0/assets/studio/virtual-presets",
        { method: "GET" },
        "خطا در دریافت کتابخانه مدل مجازی",
        rows<StudioVirtualPreset>(),
      );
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
  /** The current text, if the server should write another version of it. */
  existingContent?: StudioSocialContent;
};

export type PreparedStudioContent = { content: StudioSocialContent; warning?: string };

/** Has the server write the text of a post or story. */
export function usePrepareStudioContent() {
  return useMutation({
    mutationFn: async (request: StudioContentRequest) =>
      await fetchStudio(
        "/v0/assets/studio/content/prepare",
        { method: "POST", body: JSON.stringify(request) },
        "آماده‌سازی متن ناموفق بود",
        record<PreparedStudioContent>({ content: readContent }),
      ),
  });
}
