import { useEffect, useRef } from "react";
import { View } from "react-native";
import { AppButton } from "./app-button";
import { haptic } from "./haptic";
import { QuestionDialog } from "./question-dialog";

type ConfirmDialogProps = {
  open: boolean;
  onOpenChange: (open: boolean) => void;
  title: string;
  description?: string;
  confirmLabel?: string;
  cancelLabel?: string;
  /** Called after `onOpenChange(false)`: must not read an item that `onOpenChange` has cleared in a store or ref. */
  onConfirm: () => void;
  confirmTone?: "primary" | "danger";
  dismissible?: boolean;
};

/** The app's standard yes-or-no dialog. */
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
  const isDanger = confirmTone === "danger";
  // The buttons stay on screen while the dialog fades out, but a second press must not confirm again.
  const isAnswered = useRef(false);

  useEffect(() => {
    // Runs after every render, so that the dialog accepts a new answer if the caller keeps it open or opens it again.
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
    <QuestionDialog
      open={open}
      onOpenChange={onOpenChange}
      title={title}
      description={description}
      dismissible={dismissible}
    >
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
    </QuestionDialog>
  );
}
