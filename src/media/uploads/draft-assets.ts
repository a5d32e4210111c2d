/*
 * Uploads, retries and resumes the drafts of one key, and turns failures into toasts. The upload
 * itself and the draft's status are handled by `startAttachmentUpload`; these functions read the
 * store to decide what to start and whether a failure still concerns the user.
 */
import { Toast } from "@/ui/toast";
import { type DraftAsset, useAssetStore } from "./asset-store";
import { isAwaitingConnection, startAttachmentUpload } from "./attachment-uploads";
import { UploadCancelledError, UploadConnectionError } from "./upload-file";
import { rememberUploadedAttachment } from "./uploaded-attachments";

/**
 * One shared array, so that a key without drafts gives the same reference each time. It must not
 * be mutated.
 */
const NO_DRAFTS: DraftAsset[] = [];

export const isAssetPending = ({ status }: DraftAsset) => status === "idle" || status === "uploading";

export function uploadedAssetId({ id, status, assetInfo }: DraftAsset): string | undefined {
  return status === "uploaded" ? assetInfo?.assetId || id : undefined;
}

export const getDraftAssets = (key: string): DraftAsset[] =>
  useAssetStore.getState().chats[key]?.assets ?? NO_DRAFTS;

/** Uploads a draft. Tells the user if that fails, unless the upload was cancelled or the draft removed. */
export async function uploadDraftAsset(key: string, draft: DraftAsset): Promise<void> {
  try {
    await startAttachmentUpload(key, draft.id, draft);
  } catch (error) {
    // Looked up after the failure, since the draft may have been removed during the upload.
    const isGone = !getDraftAssets(key).some(({ id }) => id === draft.id);
    if (isGone || error instanceof UploadCancelledError) return;
    if (error instanceof UploadConnectionError) {
      Toast.show({
        type: "warning",
        text1: "اینترنت قطع شد و پیوست آپلود نشد",
        text2: "با برگشتن اتصال دوباره آپلود می‌شود؛ می‌توانید روی آن هم بزنید.",
      });
    } else {
      Toast.show({ type: "error", text1: "آپلود پیوست ناموفق بود", text2: (error as Error).message });
    }
  }
}

export async function retryDraftAsset(key: string, localId: string): Promise<void> {
  const draft = getDraftAssets(key).find(({ id }) => id === localId);
  if (draft?.status !== "error") return;
  const { updateProgress, updateStatus } = useAssetStore.getState();
  updateProgress(key, localId, 0);
  // Marks the draft at once, before the upload does so itself, so a second tap finds no "error"
  // status and returns above.
  updateStatus(key, localId, "uploading");
  await uploadDraftAsset(key, draft);
}

/** Retries the uploads that failed because of the connection. Call this when the connection returns. */
export function resumeDraftUploads(key: string) {
  for (const { id, status } of getDraftAssets(key)) {
    // Drafts that failed for another reason wait for the user to retry them. `uploadDraftAsset`
    // handles upload errors, so the promise need not be awaited.
    if (status === "error" && isAwaitingConnection(id)) void retryDraftAsset(key, id);
  }
}

export function rememberDraftAssets(drafts: readonly DraftAsset[]) {
  for (const { uri, status, assetInfo } of drafts) {
    if (status === "uploaded" && assetInfo) rememberUploadedAttachment(uri, assetInfo);
  }
}
