import { ImagePickerBottomSheet, type ImagePickerResult } from "./image-picker-bottom-sheet";

export type PickedAttachment = {
  type: "photo" | "camera" | "file";
  uri: string;
  name: string;
  mimeType?: string;
  /** Only files tell it. */
  size?: number;
};

type AttachmentPickerProps = {
  open: boolean;
  onOpenChange: (open: boolean) => void;
  onAttachmentSelect: (attachment: PickedAttachment) => void;
  disabled?: boolean;
};

function toAttachment(result: ImagePickerResult): PickedAttachment | null {
  if (result.kind === "business-photo") return null;
  const { uri, fileName: name, mimeType } = result.selection;
  if (result.kind === "file") return { type: "file", uri, name, mimeType, size: result.selection.size };
  return { type: result.source === "camera" ? "camera" : "photo", uri, name, mimeType };
}

/** Where the composer's files come from. */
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
