import type { AssetInfo, MessageAsset } from "@/domain/assistant/asset";

type UploadedAttachment = { uri: string; assetInfo: AssetInfo };

/** Keyed by asset id. Kept until the app is closed. */
const uploaded = new Map<string, UploadedAttachment>();

export function rememberUploadedAttachment(uri: string, assetInfo: AssetInfo) {
  const assetId = assetInfo.assetId || assetInfo.id;
  if (assetId) uploaded.set(assetId, { uri, assetInfo });
}

export const getUploadedAttachment = (assetId: string) => uploaded.get(assetId);

/**
 * Returns the files of a message that is not stored on the server yet. Their `url` is the local URI, because the
 * server's copies of the files may not be available yet.
 */
export function localMessageAssets(assetIds: readonly string[]): MessageAsset[] {
  const now = new Date().toISOString();
  return assetIds.flatMap((id) => {
    const attachment = uploaded.get(id);
    if (!attachment) return [];
    const { name, filename, objectAddress, size, type, width, height, userId } = attachment.assetInfo;
    return [
      {
        id,
        name,
        filename,
        objectAddress,
        size,
        type,
        width,
        height,
        userId,
        url: attachment.uri,
        thumbnails: [],
        createdAt: now,
        updatedAt: now,
      },
    ];
  });
}
