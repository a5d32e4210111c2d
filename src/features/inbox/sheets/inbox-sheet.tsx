import type { ComponentProps } from "react";
import { AppSheet } from "@/ui/sheet/app-sheet";

type InboxSheetProps = Pick<
  ComponentProps<typeof AppSheet>,
  | "isOpen"
  | "onClose"
  | "title"
  | "primaryLabel"
  | "onPrimaryPress"
  | "primaryDisabled"
  | "scrolls"
  | "keepsKeyboard"
  | "children"
> & {
  /** Lets the user close the sheet by dragging it down or tapping outside, unless typed text would be lost. */
  dismissible?: boolean;
};

export const InboxSheet = ({ dismissible = true, ...props }: InboxSheetProps) => (
  <AppSheet closesByDrag={dismissible} closesByBackdrop={dismissible} {...props} />
);
