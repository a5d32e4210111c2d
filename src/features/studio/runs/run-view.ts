/*
 * Derives what the screens show for a run: its route, label, pictures and state text. The
 * functions keep no state; whether a run is active or fresh is decided by the caller.
 */
import { studioOperationPathname } from "@/domain/studio/flow-steps";
import { STUDIO_OPERATION_LABELS } from "@/domain/studio/operations";
import type { StudioAsset, StudioRun } from "@/domain/studio/run";
import { formatElapsedSince } from "@/ui/calendar/jalali-date";

/** Returns the route of the screen that shows a run: its guided flow, or the editor. */
export function studioRunHref({
  id,
  operationType,
  socialFormat,
}: Pick<StudioRun, "id" | "operationType" | "socialFormat">) {
  return {
    pathname: studioOperationPathname(operationType, socialFormat),
    params: { mode: operationType, runId: String(id), ...(socialFormat ? { format: socialFormat } : {}) },
  };
}

export function studioRunLabel({ operationType, socialFormat }: StudioRun): string {
  // Any format other than STORY, even a missing one, is labelled as a post.
  if (operationType === "SOCIAL_CONTENT") return socialFormat === "STORY" ? "استوری" : "پست";
  // A newer server may send operation types that this app has no label for.
  return STUDIO_OPERATION_LABELS[operationType] ?? "تصویر استودیو";
}

/**
 * Prefers the first thumbnail, but an asset without a `url` gives null even if it has thumbnails.
 */
const pictureOf = (asset: StudioAsset | null | undefined): string | null =>
  asset?.url ? (asset.thumbnailUrls?.[0] ?? asset.url) : null;

export function studioRunPictures({ status, contextAssets, inputAsset, latestOutputAsset }: StudioRun) {
  // A context asset with the role SOURCE takes precedence over `inputAsset`.
  const photo = contextAssets?.find(({ role }) => role === "SOURCE")?.asset;
  return {
    source: pictureOf(photo ?? inputAsset),
    output: status === "COMPLETED" ? pictureOf(latestOutputAsset) : null,
  };
}

export function studioRunState(run: StudioRun, isActive: boolean, isFresh: boolean): string {
  // This check must come first: a run in progress is not COMPLETED either and would be called
  // failed.
  if (isActive) return "در حال ساخت";
  if (run.status !== "COMPLETED") return "ناموفق";
  return isFresh ? "آماده" : formatElapsedSince(new Date(run.completedAt ?? run.updatedAt));
}
