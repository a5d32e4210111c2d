/*
 * Puts a confirmation step between a button press and its action: the press only opens the dialog,
 * and `onConfirm` goes to the dialog's confirm button. Whether the dialog is open is kept here,
 * while the action and its running state belong to the caller.
 */
import { useState } from "react";
import { View } from "react-native";
import { AppButton } from "@/ui/app-button";
import { ConfirmDialog } from "@/ui/confirm-dialog";
import type { IconComponent } from "@/ui/icon";

type ConfirmedActionProps = {
  icon: IconComponent;
  label: string;
  accessibilityLabel?: string;
  /**
   * Reaches the button alone, as its loading state. The dialog is not told about it.
   */
  isRunning: boolean;
  /** Disables the button while another action is running. */
  isDisabled?: boolean;
  /**
   * Changes both halves together: the variant of the button and the tone of the dialog's confirm
   * button.
   */
  isDestructive?: boolean;
  title: string;
  description: string;
  confirmLabel: string;
  onConfirm: () => void;
};

/** A button that asks for confirmation before it acts. */
export function ConfirmedAction(props: ConfirmedActionProps) {
  const { icon, label, accessibilityLabel, isRunning, isDisabled = false, isDestructive = false } = props;
  const { title, description, confirmLabel, onConfirm } = props;
  const [asks, setAsks] = useState(false);
  return (
    <View>
      <AppButton
        variant={isDestructive ? "remove" : "muted"}
        icon={icon}
        label={label}
        accessibilityLabel={accessibilityLabel}
        loading={isRunning}
        disabled={isDisabled}
        onPress={() => setAsks(true)}
      />
      <ConfirmDialog
        open={asks}
        onOpenChange={setAsks}
        title={title}
        description={description}
        confirmTone={isDestructive ? "danger" : "primary"}
        confirmLabel={confirmLabel}
        cancelLabel="انصراف"
        onConfirm={onConfirm}
      />
    </View>
  );
}
