/*
 * Wraps the picker sheet for chat and turns each of its results into one flat attachment. A result
 * that has no attachment form is dropped without a message.
 */
import { ImagePickerBottomSheet, type ImagePickerResult } from "./image-picker-bottom-sheet";

export type PickedAttachment = {
  type: "photo" | "camera" | "file";
  uri: string;
  name: string;
  mimeType?: string;
  /** In bytes. Known only for files, not for photos. */
  size?: number;
};

type AttachmentPickerProps = {
  open: boolean;
  onOpenChange: (open: boolean) => void;
  onAttachmentSelect: (attachment: PickedAttachment) => void;
  disabled?: boolean;
};

/**
 * Returns null for a picture that is already on the server, because it has no local `uri`. The
 * check also narrows the union, so that `selection` can be read below.
 */
function toAttachment(result: ImagePickerResult): PickedAttachment | null {
  if (result.kind === "business-photo") return null;
  const { uri, fileName: name, mimeType } = result.selection;
  if (result.kind === "file") return { type: "file", uri, name, mimeType, size: result.selection.size };
  // With `fileMode` "all", the files button gives the kind "file", so camera and gallery pictures
  // arrive here.
  return { type: result.source === "camera" ? "camera" : "photo", uri, name, mimeType };
}

/** Lets the user attach a photo or file to a chat message. */
export const AttachmentPicker = ({
  open,
  onOpenChange,
  onAttachmentSelect,
  disabled = false,
}: AttachmentPickerProps) => (
  <ImagePickerBottomSheet
    isOpen={open}
    onOpenChange={onOpenChange}
    title="افزودن پیوست"
    fileMode="all"
    disabled={disabled}
    onSelect={(result) => {
      const attachment = toAttachment(result);
      if (attachment) onAttachmentSelect(attachment);
    }}
  />
);
