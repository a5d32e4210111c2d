import type { ComponentProps } from "react";
import { AppSheet } from "@/ui/sheet/app-sheet";

type StudioSheetProps = Pick<
  ComponentProps<typeof AppSheet>,
  "onClose" | "primaryLabel" | "onPrimaryPress" | "primaryDisabled" | "isTall" | "children"
> & { visible: boolean; title: string };

/** The sheet of the studio's pickers. */
export const StudioSheet = ({ visible, ...sheet }: StudioSheetProps) => (
  <AppSheet isOpen={visible} {...sheet} />
);
