import { CancelledError, useMutation } from "@tanstack/react-query";
import { showFailure } from "@/ui/toast";
import { filledText, requestCompletion } from "../magic/request-completion";

export type CategoryMagicInput = {
  mode: "create" | "edit";
  categoryId?: number;
  name?: string;
  description?: string;
  code?: string;
  slug?: string;
  /** What the user wrote about the category, in addition to the form's own fields. */
  details?: string;
  parentId?: number;
  voiceUri?: string;
};

/** A mutation that proposes a category's name, description, code and slug from what the user said or wrote about it. */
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
        voice: { uri: voiceUri, namePrefix: "category-magic" },
        failedText: "خطا در تکمیل هوشمند اطلاعات دسته‌بندی",
      }),
    onError: (error) => {
      if (error instanceof CancelledError) return;
      showFailure(error);
    },
  });
}
