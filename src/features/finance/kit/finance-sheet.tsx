import type { ReactNode } from "react";
import { AppSheet } from "@/ui/sheet/app-sheet";

type FinanceSheetProps = {
  isOpen: boolean;
  /** Called when the user closes the sheet: its owner then clears `isOpen`. */
  onClose: () => void;
  title: string;
  primaryLabel?: string;
  onPrimaryPress?: () => void;
  primaryDisabled?: boolean;
  /** False: only the close button closes it. */
  dismissible?: boolean;
  /** While true nothing closes it. */
  locked?: boolean;
  footer?: ReactNode;
  /** False: the body fills the sheet, and brings its own list or `SheetBody`. */
  scrolls?: boolean;
  children: ReactNode;
};

/** The frame of every finance sheet. */
export function FinanceSheet({
  dismissible = true,
  locked = false,
  scrolls = false,
  ...sheet
}: FinanceSheetProps) {
  const isDismissible = dismissible && !locked;
  return (
    <AppSheet
      {...sheet}
      closesByDrag={isDismissible}
      closesByBackdrop={isDismissible}
      closesByButton={!locked}
      scrolls={scrolls}
    />
  );
}
