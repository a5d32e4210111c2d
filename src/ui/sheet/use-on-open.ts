import { useState } from "react";

/**
 * Calls `begin`, which resets the form of a sheet, each time the sheet opens, before its content shows. That includes a
 * sheet that is open from its first render.
 */
export function useOnOpen(isOpen: boolean, begin: () => void) {
  const [wasOpen, setWasOpen] = useState(false);
  if (isOpen === wasOpen) return;
  setWasOpen(isOpen);
  if (isOpen) begin();
}
