import { useMemo } from "react";
import { logError } from "@/core/log";
import { type DraftAsset, useAssetStore } from "@/media/uploads/asset-store";
import { startAttachmentUpload } from "@/media/uploads/attachment-uploads";
import { isPending } from "./draft-images";

const NO_ASSETS: DraftAsset[] = [];

async function upload(key: string, id: string, uri: string, name: string, mimeType?: string) {
  try {
    await startAttachmentUpload(key, id, { uri, name, mimeType }, "product");
  } catch (error) {
    // The entry says what went wrong, and the form shows it.
    logError("Upload failed:", error);
  }
}

/** The pictures picked on the phone for one product, while they are on their way up. */
export function useProductAssets(ownerKey: string) {
  const assets = useAssetStore(({ chats }) => chats[ownerKey]?.assets ?? NO_ASSETS);
  const actions = useMemo(() => {
    const { addAsset, removeAsset, clearChat } = useAssetStore.getState();
    return {
      /** Comes back when the upload has ended, however it ended. */
      addImage: (uri: string, name: string, mimeType = "image/jpeg") => {
        const id = addAsset(ownerKey, { uri, name, mimeType, size: 0, status: "idle", progress: 0 });
        return upload(ownerKey, id, uri, name, mimeType);
      },
      removeImage: (id: string) => removeAsset(ownerKey, id),
      clearImages: () => clearChat(ownerKey),
      /** Without this an upload that the last run of the app left unfinished would run for ever. */
      resumeUploads: () => {
        const { chats } = useAssetStore.getState();
        for (const { id, uri, name, mimeType, ...asset } of chats[ownerKey]?.assets ?? []) {
          if (isPending({ id, uri, name, ...asset })) void upload(ownerKey, id, uri, name, mimeType);
        }
      },
    };
  }, [ownerKey]);

  return {
    assets,
    uploadedAssets: assets.flatMap(({ status, assetInfo }) =>
      status === "uploaded" && assetInfo ? [assetInfo] : [],
    ),
    allUploaded: assets.length > 0 && assets.every(({ status }) => status === "uploaded"),
    isUploading: assets.some(({ status }) => status === "uploading"),
    hasError: assets.some(({ status }) => status === "error"),
    ...actions,
  };
}
