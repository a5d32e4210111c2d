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
  /** Whether dragging the sheet down or tapping outside it closes it, unless this would discard typed text. */
  dismissible?: boolean;
};

/** The frame of the inbox's own sheets. */
export const InboxSheet = ({ dismissible = true, ...props }: InboxSheetProps) => (
  <AppSheet closesByDrag={dismissible} closesByBackdrop={dismissible} {...props} />
);
