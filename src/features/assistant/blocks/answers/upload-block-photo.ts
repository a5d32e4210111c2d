import { getUserFacingErrorMessage } from "@/core/errors";
import type { ImageSelection } from "@/media/pictures/pick-image";
import { startAttachmentUpload } from "@/media/uploads/attachment-uploads";
import type { UploadPurpose } from "@/media/uploads/upload-file";
import { haptic } from "@/ui/haptic";
import { type BlockDraft, useGoalChatStore } from "../../goals/goal-chat-store";

/** A photo that the user has added to a block that asks for photos. */
export type BlockUploadItem = {
  id: string;
  /** URI of the local file. */
  uri: string;
  status: "uploading" | "done" | "failed";
  assetId?: string | number;
  error?: string;
};

const NO_ITEMS: BlockUploadItem[] = [];

export const blockUploadItems = (draft: BlockDraft | undefined): BlockUploadItem[] =>
  (draft?.items as BlockUploadItem[] | undefined) ?? NO_ITEMS;

let lastPhoto = 0;

/** Uploads a photo for a block. Its status, and the error if it fails, are in the block's draft. */
export async function uploadBlockPhoto(
  blockId: string,
  { uri, fileName, mimeType }: Pick<ImageSelection, "uri" | "fileName" | "mimeType">,
  purpose: Extract<UploadPurpose, "logo" | "product">,
): Promise<void> {
  lastPhoto += 1;
  const id = `upload-${lastPhoto}`;
  const changeItems = (change: (items: BlockUploadItem[]) => BlockUploadItem[]) =>
    useGoalChatStore
      .getState()
      .updateDraft(blockId, (draft) => ({ ...draft, items: change(blockUploadItems(draft)) }));
  /** Updates the photo's entry in the draft. Must not restore a photo or draft that was removed during the upload. */
  const settle = (result: Partial<BlockUploadItem>) => {
    if (!useGoalChatStore.getState().drafts[blockId]) return;
    changeItems((items) => items.map((item) => (item.id === id ? { ...item, ...result } : item)));
  };

  changeItems((items) => [...items, { id, uri, status: "uploading" }]);
  try {
    const photo = { uri, name: fileName, mimeType };
    const asset = await startAttachmentUpload(`goal-block:${blockId}`, id, photo, purpose);
    settle({ status: "done", assetId: asset.id });
  } catch (error) {
    haptic.error();
    settle({ status: "failed", error: getUserFacingErrorMessage(error, "بارگذاری عکس انجام نشد") });
  }
}
