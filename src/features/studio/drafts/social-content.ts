import type { StudioProductContext, StudioSocialContent } from "@/domain/studio/run";

/** Returns the product details for the selected pictures, without empty entries. */
export function contextsForSelectedImages(
  contexts: readonly StudioProductContext[],
  selectedIds: readonly string[],
): StudioProductContext[] {
  return contexts
    .map((context) => ({
      ...context,
      inputAssetIds: context.inputAssetIds.filter((id) => selectedIds.includes(id)),
    }))
    .filter(
      ({ inputAssetIds, name, details, productId }) =>
        inputAssetIds.length > 0 && Boolean(name.trim() || details.trim() || productId),
    );
}

/** Replaces the product of one picture, so that no picture has two products. */
export function replaceImageProductContext(
  contexts: readonly StudioProductContext[],
  imageId: string,
  context: StudioProductContext,
): StudioProductContext[] {
  const others = contexts
    .map((one) => ({ ...one, inputAssetIds: one.inputAssetIds.filter((id) => id !== imageId) }))
    .filter(({ inputAssetIds }) => inputAssetIds.length > 0);
  return [...others, { ...context, inputAssetIds: [imageId] }];
}

/** Returns the error message if the text of a post or story breaks a limit, or null if it is valid. */
export function validateStudioSocialContent({
  headline,
  highlights,
  caption,
}: StudioSocialContent): string | null {
  const shown = highlights.map((highlight) => highlight.trim()).filter(Boolean);
  if (headline.length > 200) return "عنوان تصویر باید حداکثر ۲۰۰ نویسه باشد.";
  if (shown.length > 5) {
    return "برای خوانایی تصویر حداکثر ۵ نکته انتخاب کنید؛ بقیه مشخصات را در کپشن نگه دارید.";
  }
  if (shown.some(({ length }) => length > 250)) return "هر نکته روی تصویر باید حداکثر ۲۵۰ نویسه باشد.";
  if (caption.length > 32_000) return "کپشن باید حداکثر ۳۲۰۰۰ نویسه باشد.";
  return null;
}
