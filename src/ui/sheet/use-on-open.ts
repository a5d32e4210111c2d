import { useState } from "react";

/**
 * Calls `begin` each time a sheet opens, before its content shows, for example to reset its form. This includes a sheet
 * that is open from its first render.
 */
export function useOnOpen(isOpen: boolean, begin: () => void) {
  const [wasOpen, setWasOpen] = useState(false);
  if (isOpen === wasOpen) return;
  setWasOpen(isOpen);
  if (isOpen) begin();
}
