/*
 * Converts a voice message's attachments back into composer drafts and sees their unfinished
 * uploads through. Finished files return as uploaded at 100 percent, the others as uploading at 0.
 */
import { type DraftAsset, useAssetStore } from "@/media/uploads/asset-store";
import { getAttachmentUpload } from "@/media/uploads/attachment-uploads";
import { uploadDraftAsset } from "@/media/uploads/draft-assets";
import type { VoiceSend } from "./voice-send";

/** Returns a cancelled voice message's attachments to the composer, including those that are still being uploaded. */
export function giveBackAttachments({ chatId, attachments }: VoiceSend) {
  const key = String(chatId ?? "");
  const { restoreAssets, setAssetInfo, updateStatus } = useAssetStore.getState();
  const drafts = attachments.map(
    ({ localId, assetInfo, ...file }): DraftAsset => ({
      ...file,
      id: localId,
      status: assetInfo ? "uploaded" : "uploading",
      progress: assetInfo ? 100 : 0,
      assetInfo,
      createdAt: Date.now(),
    }),
  );
  // Comes before the loop, so that the drafts are in place when upload results are written to
  // them.
  restoreAssets(key, drafts);
  for (const draft of drafts.filter(({ assetInfo }) => !assetInfo)) {
    // An upload that is still running is followed to its end instead of being started twice; only
    // a draft without one starts a new upload.
    const running = getAttachmentUpload(draft.id);
    if (running) {
      running.then(
        (assetInfo) => setAssetInfo(key, draft.id, assetInfo),
        () => updateStatus(key, draft.id, "error", "آپلود پیوست ناموفق بود"),
      );
    } else {
      void uploadDraftAsset(key, draft);
    }
  }
}
