import type { ReactNode } from "react";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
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
      footer={
        <SheetFooterActions
          primaryLabel={confirmLabel}
          primaryTone={destructive ? "danger" : "primary"}
          primaryDisabled={confirmDisabled}
          isSaving={loading}
          onPrimaryPress={onConfirm}
          secondaryLabel="انصراف"
          onSecondaryPress={onClose}
        />
      }
    >
      {description ? <Text className="text-muted-foreground">{description}</Text> : null}
      {children}
    </FinanceSheet>
  );
}
