import { useEffect, useRef, useState } from "react";

export type ThreadSheet = "contact" | "cards" | "cart" | "replies" | "tags" | "note" | "actions";

/** A sheet that leads to another has to be on its way out first. */
const NEXT_SHEET_MS = 180;

/** Which sheet is open over the thread. */
export function useOpenSheet() {
  const [sheet, setSheet] = useState<ThreadSheet | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return {
    sheet,
    open: setSheet,
    openNext: (next: ThreadSheet) => {
      clearTimeout(timer.current);
      timer.current = setTimeout(() => setSheet(next), NEXT_SHEET_MS);
    },
    /** What a sheet needs. It closes itself alone: its last word may come when the next one is open already. */
    propsOf: (...names: ThreadSheet[]) => ({
      isOpen: sheet !== null && names.includes(sheet),
      onClose: () => setSheet((now) => (now && names.includes(now) ? null : now)),
    }),
  };
}
