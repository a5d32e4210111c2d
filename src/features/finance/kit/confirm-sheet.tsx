import type { ReactNode } from "react";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";
import { Text } from "@/ui/text";
import { FinanceSheet } from "./finance-sheet";
import { InlineActionError } from "./inline-action-error";

type ConfirmSheetProps = {
  isOpen: boolean;
  onClose: () => void;
  title: string;
  description?: string;
  confirmLabel: string;
  /** The sheet stays open until the parent sets `isOpen` to false, so that the sheet can show a failure. */
  onConfirm: () => void;
  destructive?: boolean;
  confirmDisabled?: boolean;
  loading?: boolean;
  /** The error of the last attempt. It is shown above the buttons, so it is visible however long the sheet is. */
  error?: unknown;
  /** Shown instead of the error if the action may have been carried out and must not simply be retried. */
  doubt?: string;
  /** Shown between the description and the buttons. */
  children?: ReactNode;
};

/** Asks for confirmation in a sheet, which has more room than a dialog for a preview, a reason or an error. */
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
  error,
  doubt,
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
        >
          <InlineActionError error={error} doubt={doubt} />
        </SheetFooterActions>
      }
    >
      {description ? <Text className="text-muted-foreground">{description}</Text> : null}
      {children}
    </FinanceSheet>
  );
}
