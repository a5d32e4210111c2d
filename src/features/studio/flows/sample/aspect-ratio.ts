import { STUDIO_ASPECT_RATIO_OPTIONS, type StudioExampleCard } from "@/domain/studio/operations";

export type StudioAspectRatio = (typeof STUDIO_ASPECT_RATIO_OPTIONS)[number];

export const isStudioAspectRatio = (ratio: string | null | undefined): ratio is StudioAspectRatio =>
  (STUDIO_ASPECT_RATIO_OPTIONS as readonly (string | null | undefined)[]).includes(ratio);

/** Returns width divided by height for a text like "4:5", or 1 if the text is not a ratio. */
export function ratioValue(ratio: string): number {
  const [width, height] = ratio.split(":").map(Number);
  return width && height ? width / height : 1;
}

/** Returns the ratio for pictures based on a sample: the sample's own or the closest available; "3:1" if unknown. */
export function sampleAspectRatio(
  card: Pick<StudioExampleCard, "aspectRatio" | "width" | "height"> | null | undefined,
): StudioAspectRatio {
  if (isStudioAspectRatio(card?.aspectRatio)) return card.aspectRatio;
  if (!card?.width || !card.height) return "3:1";
  const own = Math.log(card.width / card.height);
  // Compare logarithms, so that twice as wide is as far off as twice as high.
  const distance = (ratio: StudioAspectRatio) => Math.abs(Math.log(ratioValue(ratio)) - own);
  return STUDIO_ASPECT_RATIO_OPTIONS.reduce((nearest, ratio) =>
    distance(ratio) < distance(nearest) ? ratio : nearest,
  );
}
