/*
 * Connects the files of one chat in the asset store with their uploads: it starts those that are
 * missing, resumes them on reconnection, and returns the files with status flags and actions. The
 * files live in the store under `key`, not in this hook.
 */
import { useEffect, useMemo } from "react";
import { useLiveStore } from "@/core/live/live-store";
import { type DraftAsset, useAssetStore } from "@/media/uploads/asset-store";
import { cancelAttachmentUpload, getAttachmentUpload } from "@/media/uploads/attachment-uploads";
import {
  getDraftAssets,
  isAssetPending,
  resumeDraftUploads,
  retryDraftAsset,
  uploadDraftAsset,
} from "@/media/uploads/draft-assets";

type PickedFile = Pick<DraftAsset, "uri" | "name" | "mimeType" | "size">;

/**
 * One shared array, because a selector that returned a new empty array each time would look like a
 * change of state at every check.
 */
const NO_ASSETS: DraftAsset[] = [];

/** The files attached in a chat's composer. Each is uploaded as soon as it is added. */
export function useAssets(key: string) {
  const assets = useAssetStore(({ chats }) => chats[key]?.assets ?? NO_ASSETS);
  const isConnected = useLiveStore((state) => state.isConnected);

  // Starts missing uploads, such as those that were interrupted by a restart of the app.
  useEffect(() => {
    // Runs again whenever `assets` changes, so files whose upload already exists must be skipped,
    // or they would be uploaded twice.
    for (const draft of assets) {
      if (!isAssetPending(draft) || getAttachmentUpload(draft.id)) continue;
      useAssetStore.getState().updateProgress(key, draft.id, 0);
      void uploadDraftAsset(key, draft);
    }
  }, [key, assets]);

  useEffect(() => {
    if (isConnected) resumeDraftUploads(key);
  }, [key, isConnected]);

  const actions = useMemo(() => {
    const store = useAssetStore.getState();
    return {
      addAsset: (file: PickedFile) => {
        const id = store.addAsset(key, { ...file, status: "uploading", progress: 0 });
        // Read afresh, because `store` is the state from when the memo ran, and its `chats` may
        // lack the new file.
        const draft = getDraftAssets(key).find((asset) => asset.id === id);
        if (draft) void uploadDraftAsset(key, draft);
      },
      removeAsset: (id: string) => {
        // Stops the upload first, so that it does not go on for a file the chat no longer has.
        cancelAttachmentUpload(id);
        store.removeAsset(key, id);
      },
      retryAsset: (id: string) => void retryDraftAsset(key, id),
      clearAssets: () => store.clearChat(key),
      restoreAssets: (drafts: DraftAsset[]) => store.restoreAssets(key, drafts),
    };
  }, [key]);

  return {
    assets,
    isUploading: assets.some(isAssetPending),
    hasError: assets.some(({ status }) => status === "error"),
    ...actions,
  };
}
