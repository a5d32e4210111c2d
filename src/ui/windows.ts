import { useEffectEvent, useLayoutEffect } from "react";
import { FAST_BOTTOM_SHEET_TIMING_CONFIG } from "./theme/motion";

/** The open sheets, lists, dialogs and windows of their own, the last in front. */
const windows: { goBack: () => void }[] = [];

/** Has `closeWindows` reach a window; `InFront` and `FastModal` do it. */
export function useWindow(isOpen: boolean, onBack: () => void) {
  const goBack = useEffectEvent(onBack);
  useLayoutEffect(() => {
    if (!isOpen) return;
    const own = { goBack: () => goBack() };
    windows.push(own);
    return () => {
      windows.splice(windows.indexOf(own), 1);
    };
  }, [isOpen]);
}

/** What was typed in the window in front must not go with it. */
export function keepWindow() {
  const front = windows.at(-1);
  if (front) front.goBack = () => {};
}

/**
 * Closes all that lies over the page, as the phone's way back does, before another page opens that nobody asked for
 * there: else a sheet would lie over the wrong record. False where something stays: a question, or what is typed or sent.
 */
export async function closeWindows(): Promise<boolean> {
  while (windows.length > 0) {
    const count = windows.length;
    windows.at(-1)?.goBack();
    await new Promise((gone) => setTimeout(gone, FAST_BOTTOM_SHEET_TIMING_CONFIG.duration));
    if (windows.length >= count) return false;
  }
  return true;
}
