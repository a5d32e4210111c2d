import { Dialog } from "heroui-native/dialog";
import { useEffect, useRef } from "react";
import { useWindowDimensions, View } from "react-native";
import { AppButton } from "./app-button";
import { FONT } from "./fonts";
import { haptic } from "./haptic";
import { FAST_DIALOG_CONTENT_ANIMATION, FAST_POPUP_OVERLAY_ANIMATION } from "./motion";
import { useTheme } from "./use-theme";

type ConfirmDialogProps = {
  open: boolean;
  onOpenChange: (open: boolean) => void;
  title: string;
  description?: string;
  confirmLabel?: string;
  cancelLabel?: string;
  /** Runs after the dialog has asked to close: take what is to be confirmed before you clear it. */
  onConfirm: () => void;
  confirmTone?: "primary" | "danger";
  dismissible?: boolean;
};

/** The app's one yes-or-no question. */
export function ConfirmDialog({
  open,
  onOpenChange,
  title,
  description,
  confirmLabel = "بله",
  cancelLabel = "خیر",
  onConfirm,
  confirmTone = "primary",
  dismissible = true,
}: ConfirmDialogProps) {
  const { colors } = useTheme();
  const width = Math.min(380, useWindowDimensions().width - 40);
  const isDanger = confirmTone === "danger";
  // The buttons stay on screen while the dialog fades out: a second press must not delete twice.
  const isAnswered = useRef(false);

  useEffect(() => {
    // After every drawing: whoever keeps or opens the question again wants a new answer.
    if (open) isAnswered.current = false;
  });
  useEffect(() => {
    if (open && isDanger) haptic.destructiveArm();
  }, [open, isDanger]);

  const answer = (then?: () => void) => {
    if (isAnswered.current || !open) return;
    isAnswered.current = true;
    haptic.selection();
    onOpenChange(false);
    then?.();
  };

  return (
    <Dialog isOpen={open} onOpenChange={(next) => (next || dismissible) && onOpenChange(next)}>
      <Dialog.Portal className="items-center">
        <Dialog.Overlay animation={FAST_POPUP_OVERLAY_ANIMATION} isCloseOnPress={dismissible} />
        <Dialog.Content
          animation={FAST_DIALOG_CONTENT_ANIMATION}
          isSwipeable={dismissible}
          style={{ width, borderRadius: 16, padding: 16, backgroundColor: colors.background }}
        >
          <Dialog.Title style={[TITLE, { color: colors.foreground }]}>{title}</Dialog.Title>
          {description ? (
            <Dialog.Description style={[DESCRIPTION, { color: colors.mutedForeground }]}>
              {description}
            </Dialog.Description>
          ) : null}
          <View className="mt-5 flex-row-reverse gap-2.5">
            <AppButton
              variant="secondary"
              className="flex-1"
              labelClassName="font-normal"
              label={cancelLabel}
              onPress={() => answer()}
            />
            <AppButton
              variant={isDanger ? "danger" : "primary"}
              className="flex-1"
              labelClassName="font-normal"
              label={confirmLabel}
              onPress={() => answer(onConfirm)}
            />
          </View>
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
