import type { ReactNode } from "react";
import { DialogFrame } from "@/ui/dialog-frame";

/** The three sizes of text in these dialogs. */
export const magicDialogText = {
  title: "font-medium text-[16px] leading-[26px]",
  body: "text-[13px] leading-[20px]",
  label: "font-medium text-[14px] leading-[22px]",
} as const;

type MagicDialogProps = {
  open: boolean;
  /** The user wants it closed. */
  onClose: () => void;
  /** False: neither a tap outside nor a swipe closes it. */
  dismissible?: boolean;
  children: ReactNode;
};

/** The frame of the dialogs that lead to a filled form. */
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
