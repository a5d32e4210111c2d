import type { BottomSheetScrollViewMethods } from "@gorhom/bottom-sheet";
import { memo, type ReactNode, useEffect, useRef } from "react";
import { View } from "react-native";
import { AlertLine } from "@/ui/alert-line";
import { AppSheet, SheetBody } from "@/ui/sheet/app-sheet";
import { SheetFooterActions } from "@/ui/sheet/sheet-footer-actions";

type DepositSheetShellProps = {
  isOpen: boolean;
  /** Called with false when the user closes the sheet. */
  onOpenChange: (isOpen: boolean) => void;
  title: string;
  /** Without it the sheet can only be closed. */
  primaryLabel?: string;
  onPrimary?: () => void;
  primaryDisabled?: boolean;
  isSaving?: boolean;
  /** A sheet that destroys something is closed by its buttons alone. */
  tone?: "primary" | "danger";
  error?: string | null;
  /** Something has appeared at the end of the content that the user must see. */
  revealsEnd?: boolean;
  children: ReactNode;
};

/** The frame of every sheet in which money is taken, returned or settled. */
export function DepositSheetShell({
  isOpen,
  onOpenChange,
  title,
  primaryLabel,
  onPrimary,
  primaryDisabled,
  isSaving = false,
  tone = "primary",
  error,
  revealsEnd = false,
  children,
}: DepositSheetShellProps) {
  const close = () => onOpenChange(false);
  return (
    <AppSheet
      isOpen={isOpen}
      onClose={close}
      title={title}
      closesByDrag={tone !== "danger" && !isSaving}
      closesByBackdrop={tone !== "danger"}
      closesByButton={!isSaving}
      scrolls={false}
    >
      <FormBody
        isSaving={isSaving}
        revealsEnd={revealsEnd}
        footer={
          <SheetFooterActions
            primaryLabel={onPrimary && primaryLabel}
            primaryTone={tone}
            primaryDisabled={primaryDisabled}
            isSaving={isSaving}
            onPrimaryPress={onPrimary}
            secondaryLabel={primaryLabel ? "انصراف" : "بستن"}
            onSecondaryPress={close}
          >
            {error ? <AlertLine text={error} /> : null}
          </SheetFooterActions>
        }
      >
        {children}
      </FormBody>
    </AppSheet>
  );
}

type FormBodyProps = { isSaving: boolean; revealsEnd: boolean; footer: ReactNode; children: ReactNode };

/**
 * While it is being sent a form stays as it is: nobody changes it, and the lists that a success refreshes do not
 * empty it before it closes.
 */
const FormBody = memo(
  ({ isSaving, revealsEnd, footer, children }: FormBodyProps) => {
    const scroller = useRef<BottomSheetScrollViewMethods>(null);
    useEffect(() => {
      // Android would scroll before it has drawn what is new.
      if (revealsEnd && !isSaving) requestAnimationFrame(() => scroller.current?.scrollToEnd());
    }, [revealsEnd, isSaving]);
    return (
      <SheetBody ref={scroller} footer={footer}>
        <View className="gap-3" pointerEvents={isSaving ? "none" : "auto"}>
          {children}
        </View>
      </SheetBody>
    );
  },
  (last, next) => last.isSaving && next.isSaving,
);
