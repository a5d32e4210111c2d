import { Dialog } from "heroui-native/dialog";
import type { ReactNode } from "react";
import { useWindowDimensions } from "react-native";
import { FAST_DIALOG_CONTENT_ANIMATION, FAST_POPUP_OVERLAY_ANIMATION } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";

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
export function MagicDialog({ open, onClose, dismissible = true, children }: MagicDialogProps) {
  const { colors } = useTheme();
  const width = Math.min(400, useWindowDimensions().width - 40);
  return (
    <Dialog isOpen={open} onOpenChange={(next) => !next && dismissible && open && onClose()}>
      <Dialog.Portal className="items-center">
        <Dialog.Overlay animation={FAST_POPUP_OVERLAY_ANIMATION} isCloseOnPress={dismissible} />
        <Dialog.Content
          animation={FAST_DIALOG_CONTENT_ANIMATION}
          isSwipeable={dismissible}
          style={{ width, borderRadius: 16, padding: 16, gap: 14, backgroundColor: colors.background }}
        >
          {children}
        </Dialog.Content>
      </Dialog.Portal>
    </Dialog>
  );
}
