import { useEffect } from "react";
import { countCover } from "./page-behind";
import { useWindow } from "./windows";

type InFrontProps = {
  isOpen: boolean;
  onBack: () => void;
  /** Only the user closes it. */
  isKept?: boolean;
};

/** A phone keeps its focus and its way back to the window in front by itself; a screen reader is told by `PageBehind`. */
export function InFront({ isOpen, onBack, isKept }: InFrontProps) {
  useWindow(isOpen, () => isKept || onBack());
  useEffect(() => {
    if (!isOpen) return;
    countCover(1);
    return () => countCover(-1);
  }, [isOpen]);
  return null;
}

export const useBrowserBack = (_isTaken: boolean, _onBack: () => void) => {};
