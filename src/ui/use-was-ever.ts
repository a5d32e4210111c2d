import { useState } from "react";

/** Whether it is so, or has been: what opens over a screen costs the screen nothing before its first opening. */
export function useWasEver(isSo: boolean): boolean {
  const [was, setWas] = useState(isSo);
  if (isSo && !was) setWas(true);
  return was || isSo;
}
