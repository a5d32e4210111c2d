import { getAssetUrl, getSquareProductImageUrl, getThumbnailUrl, type ImageRecord } from "@/core/images";
import type { ProductAssetLink } from "@/domain/catalog/product-record";
import { isStudioEditedAsset } from "@/domain/studio/asset-tags";
import type { QueuedProductImage } from "@/features/studio/editor/image-draft-store";
import { type BusinessGalleryPhoto, resolveBusinessGalleryPhotoUrl } from "@/media/gallery/gallery-photos";
import type { DraftAsset } from "@/media/uploads/asset-store";
import type { ProductSavePayload } from "./save-payload";

export const PRODUCT_IMAGE_TYPES = ["PRODUCT", "BANNER", "SLIDER", "OTHER"] as const;
export type ProductImageType = (typeof PRODUCT_IMAGE_TYPES)[number];

/** An image in the form, already on the server. The first one in the list is the product's main image. */
export type DraftImage = {
  assetId: string;
  uri: string;
  thumbnailUri: string | null;
  fullUri: string | null;
  imageType: ProductImageType;
  imageTitle: string | null;
  isActive: boolean;
  sortOrder: number;
  source: "existing" | "uploaded" | "studio";
  isEdited: boolean;
  /** The id of the upload that the image came from. Remove both together, or the upload adds the image again. */
  localAssetStoreId?: string;
};

/** An image in the image picker, which shows the form's images and then the uploads that are not among them yet. */
export type PickerImage = {
  /** The asset's id, or the upload's id as long as there is no asset. */
  key: string;
  assetId: string | null;
  uri: string;
  thumbnailUri: string | null;
  fullUri: string | null;
  uploadStatus?: DraftAsset["status"];
  uploadError?: string | null;
  isUploading: boolean;
  isActive: boolean;
  imageType: ProductImageType;
  imageTitle: string | null;
  isEdited?: boolean;
};

const titleOrNull = (title: unknown) => (typeof title === "string" && title.trim() ? title.trim() : null);

export const normalizeDraftImageOrder = (images: readonly DraftImage[]): DraftImage[] =>
  images.map((image, index) => ({ ...image, sortOrder: index }));

export function loadDraftImages(links: readonly ProductAssetLink[] | undefined): DraftImage[] {
  const seen = new Set<string>();
  const images = (links ?? []).flatMap((link, index): DraftImage[] => {
    const { asset, imageType, sortOrder } = link;
    const assetId = String(link.assetId ?? asset?.id ?? "").trim();
    const fullUri = (asset && getAssetUrl(asset)) || null;
    const thumbnailUri = (asset && getThumbnailUrl(asset)) || fullUri;
    const uri = fullUri ?? thumbnailUri;
    if (!assetId || !uri || seen.has(assetId)) return [];
    seen.add(assetId);
    return [
      {
        assetId,
        uri,
        thumbnailUri,
        fullUri: uri,
        imageType: PRODUCT_IMAGE_TYPES.includes(imageType) ? imageType : "PRODUCT",
        imageTitle: titleOrNull(link.imageTitle),
        isActive: link.isActive ?? true,
        sortOrder: Number.isInteger(sortOrder) && sortOrder >= 0 ? sortOrder : index,
        source: "existing",
        isEdited: isStudioEditedAsset(asset?.tags),
      },
    ];
  });
  return normalizeDraftImageOrder(images.sort((one, other) => one.sortOrder - other.sortOrder));
}

const uploadedAssetId = ({ assetInfo }: DraftAsset) =>
  assetInfo?.id?.trim() || assetInfo?.assetId?.trim() || null;

function uploadUrls({ uri, assetInfo }: DraftAsset) {
  const url = assetInfo?.url || uri;
  const [firstThumbnail] = assetInfo?.thumbnailUrls ?? [];
  const thumbnail = firstThumbnail
    ? getSquareProductImageUrl(assetInfo as ImageRecord, "large") || firstThumbnail
    : assetInfo?.url;
  return { uri: url, fullUri: url, thumbnailUri: thumbnail || url };
}

/**
 * Adds finished uploads to the list. If the list already has an image with the same asset, updates that image instead.
 * Returns the same array if nothing changes.
 */
export function mergeUploadedAssets(images: DraftImage[], uploads: readonly DraftAsset[]): DraftImage[] {
  let merged = images;
  for (const upload of uploads) {
    const assetId = uploadedAssetId(upload);
    if (!assetId) continue;
    const held = merged.find((image) => image.assetId === assetId);
    if (held?.localAssetStoreId === upload.id) continue;
    const fromUpload = { ...uploadUrls(upload), localAssetStoreId: upload.id };
    merged = held
      ? merged.map((image) =>
          image === held
            ? { ...image, ...fromUpload, source: image.source === "existing" ? "existing" : "uploaded" }
            : image,
        )
      : [
          ...merged,
          {
            ...fromUpload,
            assetId,
            imageType: "PRODUCT",
            imageTitle: null,
            isActive: true,
            sortOrder: merged.length,
            source: "uploaded",
            isEdited: false,
          },
        ];
  }
  return merged === images ? images : normalizeDraftImageOrder(merged);
}

/** Adds a photo from the business's gallery. It is on the server already, so nothing is uploaded. */
export function addGalleryPhoto(images: DraftImage[], photo: BusinessGalleryPhoto): DraftImage[] {
  const uri = resolveBusinessGalleryPhotoUrl(photo, "full");
  if (!uri || images.some((image) => image.assetId === photo.id)) return images;
  const added: DraftImage = {
    assetId: photo.id,
    uri,
    fullUri: uri,
    thumbnailUri: resolveBusinessGalleryPhotoUrl(photo) || uri,
    imageType: "PRODUCT",
    imageTitle: null,
    isActive: true,
    sortOrder: images.length,
    source: "existing",
    isEdited: false,
  };
  return [...images, added];
}

/** Adds or updates the images that the studio made for the product while its form was open. */
export function mergeQueuedImages(images: DraftImage[], queued: readonly QueuedProductImage[]): DraftImage[] {
  if (queued.length === 0) return images;
  const merged = [...images];
  for (const { queuedAt: _, ...image } of [...queued].sort((one, other) => one.queuedAt - other.queuedAt)) {
    const index = merged.findIndex((one) => one.assetId === image.assetId);
    const held = merged[index];
    const uri = image.uri || held?.fullUri || held?.uri || "";
    const made: DraftImage = {
      ...held,
      ...image,
      uri,
      fullUri: uri,
      thumbnailUri: held?.thumbnailUri ?? uri,
      imageTitle: titleOrNull(image.imageTitle),
      sortOrder: 0,
      source: "studio",
      isEdited: true,
    };
    if (held) merged[index] = made;
    else merged.push(made);
  }
  return normalizeDraftImageOrder(merged);
}

export type DraftImageReplacement = { previousAssetId: string; outputAssetId: string; outputUrl: string };

/** Replaces an image with its edited version. */
export function replaceDraftImageAsset(
  images: DraftImage[],
  replacement: DraftImageReplacement,
): DraftImage[] {
  const { previousAssetId, outputAssetId, outputUrl } = replacement;
  const index = images.findIndex((image) => image.assetId === previousAssetId);
  if (index < 0) return images;
  const { localAssetStoreId: _, ...image } = images[index];
  const edited: DraftImage = {
    ...image,
    assetId: outputAssetId,
    uri: outputUrl,
    thumbnailUri: outputUrl,
    fullUri: outputUrl,
    source: "studio",
    isEdited: true,
  };
  return normalizeDraftImageOrder(images.with(index, edited));
}

export function buildPickerImages(
  images: readonly DraftImage[],
  uploads: readonly DraftAsset[],
): PickerImage[] {
  const held = new Set(images.map((image) => image.assetId));
  const ready = images.map((image) => ({
    key: image.assetId,
    assetId: image.assetId,
    uri: image.uri,
    thumbnailUri: image.thumbnailUri ?? image.uri,
    fullUri: image.fullUri ?? image.uri,
    isUploading: false,
    isActive: image.isActive,
    imageType: image.imageType,
    imageTitle: image.imageTitle,
    isEdited: image.isEdited,
  }));
  const onTheirWay = uploads.flatMap((upload) => {
    const assetId = uploadedAssetId(upload);
    if (assetId && held.has(assetId)) return [];
    return [
      {
        ...uploadUrls(upload),
        key: assetId ?? upload.id,
        assetId,
        uploadStatus: upload.status,
        uploadError: upload.error ?? null,
        isUploading: !assetId && isPending(upload),
        isActive: assetId !== null,
        imageType: "PRODUCT" as const,
        imageTitle: null,
      },
    ];
  });
  return [...ready, ...onTheirWay];
}

export const isPending = ({ status }: DraftAsset) => status === "idle" || status === "uploading";

/**
 * Returns the images to save. `hadList` is true if the saved product has an image list. In that case, both fields are
 * returned even if they are empty, so that the server removes the last image.
 */
export function buildImagePayload(
  images: readonly DraftImage[],
  hadList: boolean,
): Pick<ProductSavePayload, "imageAssets" | "imageAssetIds"> {
  const kept = normalizeDraftImageOrder(images.filter((image) => image.assetId.trim()));
  if (kept.length === 0 && !hadList) return {};
  return {
    imageAssets: kept.map(({ assetId, imageType, imageTitle, isActive, sortOrder }) => ({
      assetId,
      imageType,
      ...(imageTitle?.trim() ? { imageTitle: imageTitle.trim() } : {}),
      isActive,
      sortOrder,
    })),
    imageAssetIds: kept.map((image) => image.assetId),
  };
}

export const draftImagesSignature = (images: readonly DraftImage[]) =>
  JSON.stringify(
    images.map(({ assetId, imageType, imageTitle, isActive }, sortOrder) => ({
      assetId,
      imageType,
      imageTitle: imageTitle || null,
      isActive,
      sortOrder,
    })),
  );
