// The server adds these tags to pictures that the studio has made, or has only used as context.
export const STUDIO_EDIT_TAG_PREFIX = "studio-edit:";
export const HIDDEN_STUDIO_EDITABLE_ASSET_TAG = "internal:studio-editable-output:hidden";
export const HIDDEN_STUDIO_CONTEXT_ASSET_TAG = "internal:studio-context:hidden";

export function buildStudioEditTags(operation: string): string[] {
  return operation.trim() ? [STUDIO_EDIT_TAG_PREFIX + operation.trim()] : [];
}

/** Returns the studio operation that made an asset, from the first tag that names an operation, or null. */
export function studioEditOperationFromTags(tags: unknown): string | null {
  if (!Array.isArray(tags)) return null;
  const operations = tags
    .filter((tag): tag is string => typeof tag === "string" && tag.startsWith(STUDIO_EDIT_TAG_PREFIX))
    .map((tag) => tag.slice(STUDIO_EDIT_TAG_PREFIX.length).trim());
  return operations.find((operation) => operation !== "") ?? null;
}

export function isStudioEditedAsset(tags: unknown): boolean {
  return studioEditOperationFromTags(tags) !== null;
}
