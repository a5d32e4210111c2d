import { useState } from "react";

/** Runs in the very drawing in which a sheet opens, so that it never shows what was left in it. */
export function useOnOpening(isOpen: boolean, reset: () => void) {
  const [wasOpen, setWasOpen] = useState(false);
  if (isOpen === wasOpen) return;
  setWasOpen(isOpen);
  if (isOpen) reset();
}
