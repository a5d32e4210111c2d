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
  /** The sheet stays open until its owner clears `isOpen`, so that a failure can be shown in it. */
  onConfirm: () => void;
  destructive?: boolean;
  confirmDisabled?: boolean;
  loading?: boolean;
  /** Why it failed, above the buttons, where it is seen however long the sheet is. */
  error?: unknown;
  /** Of what must not simply be tried again, since it may have been done. */
  doubt?: string;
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
