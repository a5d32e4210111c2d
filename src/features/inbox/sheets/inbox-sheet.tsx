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
  | "children"
> & {
  /** Whether dragging it down or tapping beside it closes the sheet. */
  dismissible?: boolean;
};

/** The frame of every sheet of the inbox. */
export const InboxSheet = ({ dismissible = true, ...props }: InboxSheetProps) => (
  <AppSheet closesByDrag={dismissible} closesByBackdrop={dismissible} {...props} />
);
