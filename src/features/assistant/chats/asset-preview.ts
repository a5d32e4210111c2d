import type { AssetPreview, MessageAsset } from "@/domain/assistant/asset";

export const assetToPreview = (asset: MessageAsset): AssetPreview => ({
  id: asset.id,
  name: asset.name,
  objectAddress: asset.objectAddress,
  url: asset.url,
  type: asset.type,
  thumbnails: asset.thumbnails ?? [],
  thumbnailUrls: asset.thumbnailUrls,
  size: asset.size,
  width: asset.width,
  height: asset.height,
});

type Typed = { type: string };

export const isImageAsset = ({ type }: Typed) => type === "photo";
export const isVideoAsset = ({ type }: Typed) => type === "video";
export const isAudioAsset = ({ type }: Typed) => type === "audio";
export const isFileAsset = ({ type }: Typed) => ["pdf", "document", "file"].includes(type);
