import { useEffect } from "react";
import { countWindow } from "./page-behind";

type InFrontProps = { isOpen: boolean; onBack: () => void };

/** A phone keeps its focus and its way back to the window in front by itself; a screen reader is told by `PageBehind`. */
export function InFront({ isOpen }: InFrontProps) {
  useEffect(() => {
    if (!isOpen) return;
    countWindow(1);
    return () => countWindow(-1);
  }, [isOpen]);
  return null;
}

export const useBrowserBack = (_isTaken: boolean, _onBack: () => void) => {};
