import { asRecord } from "@/core/errors";
import { getSquareProductImageUrl, MEDIA_URL_PATTERN } from "@/core/images";

/** A picture that the business has on the server. */
export type BusinessGalleryPhoto = {
  id: string;
  name: string;
  objectAddress: string;
  url: string;
  type: string;
  thumbnails: string[];
  thumbnailUrls?: string[];
  width: number | null;
  height: number | null;
  sizeBytes: number | null;
  createdAt?: string;
};

export type BusinessGalleryPage = {
  assets: BusinessGalleryPhoto[];
  total: number;
  limit: number;
  offset: number;
};

const textOf = (value: unknown) => (typeof value === "string" ? value : undefined);
const numberOf = (value: unknown) => (typeof value === "number" ? value : undefined);
const textsOf = (value: unknown) =>
  Array.isArray(value) ? value.filter((entry) => typeof entry === "string") : undefined;

/** Returns null if the record has no id, or neither `url` nor `objectAddress`. */
export function normalizePhotoRecord(value: unknown): BusinessGalleryPhoto | null {
  const record = asRecord(value) ?? {};
  const given = [record.id, record.assetId].find((id) => typeof id === "string" || typeof id === "number");
  const id = String(given ?? "").trim();
  const url = textOf(record.url)?.trim() ?? "";
  const objectAddress = textOf(record.objectAddress)?.trim() ?? "";
  if (!id || !(url || objectAddress)) return null;
  return {
    id,
    name: textOf(record.name) ?? "تصویر",
    objectAddress,
    url,
    type: textOf(record.type) ?? "photo",
    thumbnails: textsOf(record.thumbnails) ?? [],
    thumbnailUrls: textsOf(record.thumbnailUrls),
    width: numberOf(record.width) ?? null,
    height: numberOf(record.height) ?? null,
    sizeBytes: numberOf(record.sizeBytes) ?? null,
    createdAt: textOf(record.createdAt),
  };
}

export function normalizeListPayload(
  payload: unknown,
  asked: { limit: number; offset: number },
): BusinessGalleryPage {
  const page = asRecord(payload) ?? {};
  const assets = (Array.isArray(page.assets) ? page.assets : [])
    .map(normalizePhotoRecord)
    .filter((photo) => photo !== null);
  return {
    assets,
    total: numberOf(page.total) ?? assets.length,
    limit: numberOf(page.limit) ?? asked.limit,
    offset: numberOf(page.offset) ?? asked.offset,
  };
}

/**
 * Joins the pages and removes duplicates: a picture uploaded between two requests moves others to the next page, where
 * they are loaded a second time.
 */
export function flattenBusinessGalleryPages(
  pages: readonly BusinessGalleryPage[] | undefined,
): BusinessGalleryPhoto[] {
  const photos = new Map<string, BusinessGalleryPhoto>();
  for (const photo of (pages ?? []).flatMap(({ assets }) => assets)) {
    if (!photos.has(photo.id)) photos.set(photo.id, photo);
  }
  return [...photos.values()];
}

/** Returns an empty string if the picture has no URL that can be shown. */
export function resolveBusinessGalleryPhotoUrl(
  photo: BusinessGalleryPhoto,
  variant: "thumbnail" | "full" = "thumbnail",
): string {
  const { thumbnailUrls, url, objectAddress } = photo;
  if (variant === "thumbnail" && thumbnailUrls?.length) {
    return getSquareProductImageUrl(photo) || thumbnailUrls[0];
  }
  return url.trim() ? url : MEDIA_URL_PATTERN.test(objectAddress) ? objectAddress : "";
}
