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
  /** If omitted, the footer has only a button that closes the sheet. */
  primaryLabel?: string;
  onPrimary?: () => void;
  primaryDisabled?: boolean;
  isSaving?: boolean;
  /** "danger" is for sheets that cancel or reject something: only a button closes them, not a drag or a tap outside. */
  tone?: "primary" | "danger";
  error?: string | null;
  /** True if something that the user must see has appeared at the end of the content: the sheet then scrolls there. */
  revealsEnd?: boolean;
  children: ReactNode;
};

/** The common frame of sheets about the money or the next steps of orders and sales. */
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
 * While the request is in flight, the form ignores taps and does not rerender. Otherwise, after a success, the
 * refetched data would empty the form before the sheet closes.
 */
const FormBody = memo(
  ({ isSaving, revealsEnd, footer, children }: FormBodyProps) => {
    const scroller = useRef<BottomSheetScrollViewMethods>(null);
    useEffect(() => {
      // Wait one frame, because Android would otherwise scroll before it has drawn the new content.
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
