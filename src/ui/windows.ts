import { useEffectEvent, useLayoutEffect } from "react";
import { FAST_BOTTOM_SHEET_TIMING_CONFIG } from "./theme/motion";

/**
 * Everything that is open over the page, the topmost last: sheets, select lists, dialogs and modals. In a browser, the
 * windows with an `InFront` are missing here.
 */
const windows: { goBack: () => void }[] = [];

/** Registers an open window, so that `closeWindows` can close it. `InFront` and `FastModal` already do this. */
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

/** Stops `closeWindows` from closing the topmost window, because the user has typed something in it. */
export function keepWindow() {
  const front = windows.at(-1);
  if (front) front.goBack = () => {};
}

/**
 * Closes everything over the page, as the phone's back button does, before a notification or link opens another page: a
 * sheet would otherwise lie over the wrong record. Returns false if something stays open, such as a dialog that needs
 * an answer, or a sheet with typed text or a request in flight.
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
