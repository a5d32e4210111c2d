import type { ReactNode } from "react";
import { Pressable, View } from "react-native";
import { SheetPrimaryButton } from "@/ui/sheet/sheet-primary-button";
import { Text } from "@/ui/text";
import { FinanceSheet } from "./finance-sheet";

type ConfirmSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  title: string;
  description?: string;
  confirmLabel: string;
  /** The sheet stays open until its owner clears `isOpen`, so that a failure can be shown in it. */
  onConfirm: () => void;
  destructive?: boolean;
  confirmDisabled?: boolean;
  loading?: boolean;
  /** Between the description and the buttons. */
  children?: ReactNode;
};

/** A question that needs more room than a dialog: with a preview, a reason or an error. */
export function ConfirmSheet({
  isOpen,
  onClose,
  title,
  description,
  confirmLabel,
  onConfirm,
  destructive = false,
  confirmDisabled = false,
  loading = false,
  children,
}: ConfirmSheetProps) {
  return (
    <FinanceSheet
      isOpen={isOpen}
      onClose={onClose}
      title={title}
      dismissible={!destructive}
      locked={loading}
      scrolls
    >
      {description ? <Text className="text-muted-foreground">{description}</Text> : null}
      {children}
      <View className="gap-1">
        <SheetPrimaryButton
          variant={destructive ? "danger" : "primary"}
          label={confirmLabel}
          onPress={onConfirm}
          disabled={confirmDisabled}
          loading={loading}
        />
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="انصراف"
          disabled={loading}
          onPress={onClose}
          className="min-h-11 items-center justify-center active:opacity-60"
        >
          <Text className="text-muted-foreground">انصراف</Text>
        </Pressable>
      </View>
    </FinanceSheet>
  );
}
