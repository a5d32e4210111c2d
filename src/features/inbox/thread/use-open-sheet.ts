import { useEffect, useRef, useState } from "react";

/** "slash" shows the saved replies, too, opened by typing "/" instead of by the button. */
export type ThreadSheet = "contact" | "cards" | "cart" | "replies" | "slash" | "tags" | "note" | "actions";

/** When one sheet opens another, the second waits this long, because the first must already be closing. */
const NEXT_SHEET_MS = 180;

/** Tracks which sheet of the thread is open, if any. Returns this sheet, and functions to open and close sheets. */
export function useOpenSheet() {
  // A new object for each opening, to distinguish it from earlier openings of the same sheet.
  const [opened, setOpened] = useState<{ sheet: ThreadSheet } | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const open = (sheet: ThreadSheet) => setOpened({ sheet });
  return {
    sheet: opened?.sheet ?? null,
    open,
    openNext: (next: ThreadSheet) => {
      clearTimeout(timer.current);
      timer.current = setTimeout(() => open(next), NEXT_SHEET_MS);
    },
    /**
     * Closes the sheet after its request has succeeded. No-op if the user has closed the sheet meanwhile, even if it
     * was opened again.
     */
    closeThisOpening: () => setOpened((now) => (now === opened ? null : now)),
    /**
     * Returns the props of the sheet that is shown for any of `names`. `onClose` closes only this sheet, because it may
     * be called late, when the next sheet is already open.
     */
    propsOf: (...names: ThreadSheet[]) => ({
      isOpen: opened !== null && names.includes(opened.sheet),
      onClose: () => setOpened((now) => (now && names.includes(now.sheet) ? null : now)),
    }),
  };
}
