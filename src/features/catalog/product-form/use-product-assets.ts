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
    // No need to tell the user: the upload's entry in the store has the error, and the form shows it.
    logError("Upload failed:", error);
  }
}

/** The pictures that are uploaded from this phone for one product, and the state of their uploads. */
export function useProductAssets(ownerKey: string) {
  const assets = useAssetStore(({ chats }) => chats[ownerKey]?.assets ?? NO_ASSETS);
  const actions = useMemo(() => {
    const { addAsset, removeAsset, clearChat } = useAssetStore.getState();
    return {
      /** Resolves when the upload has ended, even if it failed. */
      addImage: (uri: string, name: string, mimeType = "image/jpeg") => {
        const id = addAsset(ownerKey, { uri, name, mimeType, size: 0, status: "idle", progress: 0 });
        return upload(ownerKey, id, uri, name, mimeType);
      },
      removeImage: (id: string) => removeAsset(ownerKey, id),
      clearImages: () => clearChat(ownerKey),
      /** Restarts uploads that were interrupted when the app was closed: they would otherwise never finish. */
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
