import { CancelledError, useMutation } from "@tanstack/react-query";
import { getUserFacingErrorMessage } from "@/core/errors";
import { Toast } from "@/ui/toast";
import { filledText, requestCompletion } from "../magic/request-completion";
import { voiceFile } from "../magic/voice-file";

export type CategoryMagicInput = {
  mode: "create" | "edit";
  categoryId?: number;
  name?: string;
  description?: string;
  code?: string;
  slug?: string;
  /** What the user wrote about the category, beside the form's own fields. */
  details?: string;
  parentId?: number;
  voiceUri?: string;
};

/** Proposes a category's texts from what the user said or wrote about it. */
export function useCategoryMagicComplete() {
  return useMutation({
    mutationFn: async ({ mode, categoryId, parentId, voiceUri, ...texts }: CategoryMagicInput) =>
      requestCompletion({
        path: "/v0/categories/ai-complete",
        fields: [
          ["mode", mode],
          ["categoryId", categoryId?.toString()],
          ["name", filledText(texts.name)],
          ["description", filledText(texts.description)],
          ["code", filledText(texts.code)],
          ["slug", filledText(texts.slug)],
          ["details", filledText(texts.details)],
          ["parentId", parentId ? String(parentId) : undefined],
        ],
        voice: voiceUri === undefined ? undefined : voiceFile(voiceUri, "category-magic", audioFormat),
        failedText: "خطا در تکمیل هوشمند اطلاعات دسته‌بندی",
      }),
    onError: (error) => {
      if (error instanceof CancelledError) return;
      Toast.show({ type: "error", text1: "خطا", text2: getUserFacingErrorMessage(error) });
    },
  });
}

const AUDIO_TYPES: Record<string, string> = {
  m4a: "audio/m4a",
  wav: "audio/wav",
  mp3: "audio/mpeg",
  aac: "audio/aac",
  caf: "audio/x-caf",
};

function audioFormat(uri: string) {
  const address = uri.toLowerCase();
  const extension = Object.keys(AUDIO_TYPES).find((ending) => address.endsWith(`.${ending}`)) ?? "m4a";
  return { type: AUDIO_TYPES[extension], extension };
}
