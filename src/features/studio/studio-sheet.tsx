import type { ComponentProps } from "react";
import { AppSheet } from "@/ui/sheet/app-sheet";

type StudioSheetProps = Pick<
  ComponentProps<typeof AppSheet>,
  "onClose" | "primaryLabel" | "onPrimaryPress" | "primaryDisabled" | "isTall" | "children"
> & { visible: boolean; title: string };

/** The sheet for the studio's pickers and small forms. */
export const StudioSheet = ({ visible, ...sheet }: StudioSheetProps) => (
  <AppSheet isOpen={visible} {...sheet} />
);
