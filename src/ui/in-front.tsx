import { useEffect } from "react";
import { countCover } from "./page-behind";
import { useWindow } from "./windows";

type InFrontProps = {
  isOpen: boolean;
  onBack: () => void;
  /** Makes `closeWindows` leave the sheet open, for example while it has typed text that would be lost. */
  isKept?: boolean;
};

/**
 * Registers an open sheet, dialog or select list, so that `closeWindows` can close it and `PageBehind` hides the page
 * from screen readers. Unlike in a browser, the keyboard focus and the back button need no handling here.
 */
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
