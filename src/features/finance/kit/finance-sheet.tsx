import type { ReactNode } from "react";
import { AppSheet } from "@/ui/sheet/app-sheet";

type FinanceSheetProps = {
  isOpen: boolean;
  /** Called when the user closes the sheet; the parent must then set `isOpen` to false. */
  onClose: () => void;
  title: string;
  primaryLabel?: string;
  onPrimaryPress?: () => void;
  primaryDisabled?: boolean;
  /** False if only the close button and Android's back button may close the sheet. */
  dismissible?: boolean;
  /** While true, the user cannot close the sheet. */
  locked?: boolean;
  footer?: ReactNode;
  /** True if the sheet scrolls `children`. By default they fill the sheet and bring their own list or `SheetBody`. */
  scrolls?: boolean;
  children: ReactNode;
};

/** The frame of all finance sheets, except those shared with other features. */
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
