import type { ReactNode } from "react";
import { DialogFrame } from "@/ui/dialog-frame";

/** Text styles for the content of a `MagicDialog`. */
export const magicDialogText = {
  title: "font-medium text-[16px] leading-[26px]",
  body: "text-[13px] leading-[20px]",
  label: "font-medium text-[14px] leading-[22px]",
} as const;

type MagicDialogProps = {
  open: boolean;
  /** Called when the user closes the dialog; the parent must then set `open` to false. */
  onClose: () => void;
  /** If false, a tap outside, a swipe or the back button does not close the dialog. */
  dismissible?: boolean;
  children: ReactNode;
};

/** The frame of the dialogs for filling a form from a voice note or photos. */
export function MagicDialog({ onClose, ...frame }: MagicDialogProps) {
  return (
    <DialogFrame
      {...frame}
      onOpenChange={(next) => !next && frame.open && onClose()}
      maxWidth={400}
      style={{ gap: 14 }}
    />
  );
}
