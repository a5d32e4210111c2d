import { Dialog } from "heroui-native/dialog";
import type { ReactNode } from "react";
import { useWindowDimensions } from "react-native";
import { textFromRight } from "./text";
import { FONT } from "./theme/fonts";
import { FAST_DIALOG_CONTENT_ANIMATION, FAST_POPUP_OVERLAY_ANIMATION } from "./theme/motion";
import { useTheme } from "./theme/use-theme";

type QuestionDialogProps = {
  open: boolean;
  onOpenChange: (open: boolean) => void;
  title: string;
  description?: string;
  dismissible?: boolean;
  maxWidth?: number;
  /** The answers. */
  children: ReactNode;
};

export function QuestionDialog({
  open,
  onOpenChange,
  title,
  description,
  dismissible = true,
  maxWidth = 380,
  children,
}: QuestionDialogProps) {
  const { colors } = useTheme();
  const width = Math.min(maxWidth, useWindowDimensions().width - 40);
  return (
    <Dialog isOpen={open} onOpenChange={(next) => (next || dismissible) && onOpenChange(next)}>
      <Dialog.Portal className="items-center">
        <Dialog.Overlay animation={FAST_POPUP_OVERLAY_ANIMATION} isCloseOnPress={dismissible} />
        <Dialog.Content
          animation={FAST_DIALOG_CONTENT_ANIMATION}
          isSwipeable={dismissible}
          style={{ width, borderRadius: 16, padding: 16, backgroundColor: colors.background }}
        >
          <Dialog.Title style={[TITLE, { color: colors.foreground }]}>{textFromRight(title)}</Dialog.Title>
          {description ? (
            <Dialog.Description style={[DESCRIPTION, { color: colors.mutedForeground }]}>
              {textFromRight(description)}
            </Dialog.Description>
          ) : null}
          {children}
        </Dialog.Content>
      </Dialog.Portal>
    </Dialog>
  );
}

// Plain objects: the widget's own classes win over a style sheet's in a browser.
const TITLE = {
  fontFamily: FONT.medium,
  fontSize: 16,
  lineHeight: 26,
  textAlign: "right",
  writingDirection: "rtl",
} as const;
const DESCRIPTION = {
  ...TITLE,
  marginTop: 6,
  fontFamily: FONT.regular,
  fontSize: 13,
  lineHeight: 20,
} as const;
