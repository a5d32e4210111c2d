/**
 * Classifies pictures by aspect ratio and checks whether product photos are large enough. The key
 * type, the list of keys and the lookup by key all derive from this table, so a new ratio is added
 * here alone. Each number is width divided by height, and a size without two positive sides has no
 * ratio.
 */
const ASPECT_RATIOS = [
  ["1:1", 1],
  ["2:3", 2 / 3],
  ["3:2", 1.5],
  ["3:1", 3],
  ["16:9", 16 / 9],
  ["4:5", 0.8],
  ["9:16", 0.5625],
] as const;

export type ImageAspectRatio = (typeof ASPECT_RATIOS)[number][0];

export const IMAGE_ASPECT_RATIOS = ASPECT_RATIOS.map(([key]) => key);
export const ASPECT_RATIO_VALUES = Object.fromEntries(ASPECT_RATIOS) as Record<ImageAspectRatio, number>;
/**
 * An absolute difference, not a percentage: 3:1 covers about 2.92 to 3.08.
 */
export const RATIO_TOLERANCE = 0.08;

export const PRODUCT_IMAGE_RATIO: ImageAspectRatio = "1:1";
export const PRODUCT_IMAGE_ASPECT_RATIOS = [PRODUCT_IMAGE_RATIO];

// Pixels of the shorter side.
export const PRODUCT_IMAGE_MIN_HARD = 300;
export const PRODUCT_IMAGE_MIN_WARN = 600;
export const PRODUCT_IMAGE_RECOMMENDED = 1000;

export const PRODUCT_IMAGE_TOO_SMALL_MESSAGE = "تصویر خیلی کوچک است. حداقل ابعاد ۳۰۰×۳۰۰ پیکسل است.";
export const PRODUCT_IMAGE_LOW_RES_WARNING = "برای نمایش بهتر، تصویر حداقل ۶۰۰×۶۰۰ پیشنهاد می‌شود.";
export const PRODUCT_IMAGE_CAPTURE_HINT =
  "عکس ۴:۵ با سوژه در مرکز بگیرید — هم برای اینستاگرام هم برای فروشگاه";

type Side = number | null | undefined;

/**
 * An unknown key counts as square.
 */
export function aspectRatioValue(key: string): number {
  return isAspectRatio(key) ? ASPECT_RATIO_VALUES[key] : 1;
}

export function normalizeAspectRatio(value: unknown): ImageAspectRatio | undefined {
  return isAspectRatio(value) ? value : undefined;
}

const isAspectRatio = (value: unknown): value is ImageAspectRatio =>
  IMAGE_ASPECT_RATIOS.includes(value as ImageAspectRatio);

/** The nearest known ratio, or "CUSTOM" when none is near enough. */
export function classifyAspectRatio(width: Side, height: Side): ImageAspectRatio | "CUSTOM" {
  const ratio = ratioOf(width, height);
  if (ratio === null) return "CUSTOM";
  // Sorting matters because the ranges overlap: 0.74 is within tolerance of both 4:5 (0.06 away)
  // and 2:3 (about 0.073 away), and 4:5 wins.
  const [nearest] = ASPECT_RATIOS.map(([key, value]) => ({ key, distance: Math.abs(value - ratio) }))
    .filter(({ distance }) => distance <= RATIO_TOLERANCE)
    .sort((one, other) => one.distance - other.distance);
  return nearest?.key ?? "CUSTOM";
}

/**
 * 1070 by 1000 passes and 1100 by 1000 does not; an unknown size is not square.
 */
export function isSquareEnough(width: Side, height: Side): boolean {
  const ratio = ratioOf(width, height);
  return ratio !== null && Math.abs(ratio - 1) <= RATIO_TOLERANCE;
}

const ratioOf = (width: Side, height: Side) =>
  width && height && width > 0 && height > 0 ? width / height : null;

export type ImageSizeCheck = { ok: boolean; error?: string; warnings: string[] };

/** A picture whose size is not known passes. */
export function checkProductImageSize({ width, height }: { width?: Side; height?: Side }): ImageSizeCheck {
  // A missing side counts as 0, which the next check treats as an unknown size.
  const shorter = Math.min(width ?? 0, height ?? 0);
  if (shorter <= 0) return { ok: true, warnings: [] };
  if (shorter < PRODUCT_IMAGE_MIN_HARD) {
    return { ok: false, error: PRODUCT_IMAGE_TOO_SMALL_MESSAGE, warnings: [] };
  }
  // From 300 to 599 pixels the picture is accepted with a warning; from 600 there is none.
  return { ok: true, warnings: shorter < PRODUCT_IMAGE_MIN_WARN ? [PRODUCT_IMAGE_LOW_RES_WARNING] : [] };
}
