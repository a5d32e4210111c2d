import { useState } from "react";

/** Begins the form of a sheet anew each time it opens, before it is drawn; also for one that is open at once. */
export function useOnOpen(isOpen: boolean, begin: () => void) {
  const [wasOpen, setWasOpen] = useState(false);
  if (isOpen === wasOpen) return;
  setWasOpen(isOpen);
  if (isOpen) begin();
}
