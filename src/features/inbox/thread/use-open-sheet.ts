import { useEffect, useRef, useState } from "react";

export type ThreadSheet = "contact" | "cards" | "cart" | "replies" | "tags" | "note" | "actions";

/** A sheet that leads to another has to be on its way out first. */
const NEXT_SHEET_MS = 180;

/** Which sheet is open over the thread. */
export function useOpenSheet() {
  // A new record for each opening tells it from the last one of the same sheet.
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
    /** For work that ends later: by then the user may have closed the sheet and be writing in it anew. */
    closeThisOpening: () => setOpened((now) => (now === opened ? null : now)),
    /** What a sheet needs. It closes itself alone: its last word may come when the next one is open already. */
    propsOf: (...names: ThreadSheet[]) => ({
      isOpen: opened !== null && names.includes(opened.sheet),
      onClose: () => setOpened((now) => (now && names.includes(now.sheet) ? null : now)),
    }),
  };
}
