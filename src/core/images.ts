import { asRecord } from "./errors";

/** URLs that an image component can load directly; anything else is a key in the service's file storage. */
export const MEDIA_URL_PATTERN = /^(?:blob:|data:|https?:\/\/)/i;

export const SQUARE_RENDITION_KINDS = ["sq_s", "sq_m"] as const;
export const SQUARE_RENDITION_SIZES = { sq_s: 320, sq_m: 800 };

// The renditions to use for a square picture, best first.
export const SQUARE_SMALL_FALLBACK = ["sq_s", "sq_m", "s", "m", "l"];
export const SQUARE_LARGE_FALLBACK = ["sq_m", "sq_s", "m", "l", "s"];

/** One stored rendition of an uploaded picture. */
export type ThumbnailEntry = { kind: string; object: string; w: number | null; h: number | null };

/** Parses the JSON of a stored thumbnail. Null for other text: some thumbnails are just a URL or storage key. */
export function parseThumbnail(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

/** Parses a stored thumbnail. A thumbnail that is just a URL or storage key counts as the smallest rendition. */
export function parseThumbnailEntry(text: unknown): ThumbnailEntry | null {
  const stored = typeof text === "string" ? text.trim() : "";
  if (!stored) return null;
  if (!stored.startsWith("{")) return { kind: "s", object: stored, w: null, h: null };
  const { kind, object, w, h } = asRecord(parseThumbnail(stored)) ?? {};
  if (typeof object !== "string" || !object) return null;
  return { kind: typeof kind === "string" ? kind : "s", object, w: numberOrNull(w), h: numberOrNull(h) };
}

export function parseThumbnails(stored: readonly unknown[] | null | undefined): ThumbnailEntry[] {
  return (stored ?? []).map(parseThumbnailEntry).filter((entry) => entry !== null);
}

export function pickThumbnailObject(choice: {
  thumbnails: readonly ThumbnailEntry[];
  preferred: readonly string[];
}): string | null {
  for (const kind of choice.preferred) {
    const entry = choice.thumbnails.find((thumbnail) => thumbnail.kind === kind);
    if (entry) return entry.object;
  }
  return null;
}

export type ImageRecord = {
  thumbUrl?: string | null;
  squareUrl?: string | null;
  thumbnails?: readonly string[] | null;
  url?: string | null;
  objectAddress?: string | null;
};

export function getSquareProductImageUrl(
  image: ImageRecord | null | undefined,
  size: "small" | "large" = "small",
): string | null {
  if (!image) return null;
  const thumbnail = pickThumbnailObject({
    thumbnails: parseThumbnails(image.thumbnails),
    preferred: size === "small" ? SQUARE_SMALL_FALLBACK : SQUARE_LARGE_FALLBACK,
  });
  return (
    (size === "small" ? image.thumbUrl : image.squareUrl) ||
    displayable(thumbnail) ||
    image.url ||
    displayable(image.objectAddress)
  );
}

/** The URL of the original file; empty if the record has none. */
export function getAssetUrl(asset: ImageRecord): string {
  return asset.url?.trim() ? asset.url : (displayable(asset.objectAddress) ?? "");
}

export function getThumbnailUrl(
  asset: Pick<ImageRecord, "thumbnails"> & { thumbnailUrls?: readonly string[] | null },
  size: "s" | "m" | "l" = "m",
): string | null {
  const { thumbnailUrls } = asset;
  if (thumbnailUrls?.length) {
    return thumbnailUrls.find((url) => url.includes(`_${size}.webp`)) ?? thumbnailUrls[0];
  }
  const thumbnails = parseThumbnails(asset.thumbnails?.filter((text) => parseThumbnail(text)));
  return displayable((thumbnails.find(({ kind }) => kind === size) ?? thumbnails[0])?.object);
}

const displayable = (address: string | null | undefined) =>
  address && MEDIA_URL_PATTERN.test(address) ? address : null;

const numberOrNull = (value: unknown) => (typeof value === "number" ? value : null);
