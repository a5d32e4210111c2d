import { type ReactNode, useDeferredValue } from "react";

/** For what a new screen can show a moment later: the rest then answers the press at once, also on a slow phone. */
export function Later({ children }: { children: ReactNode }) {
  return useDeferredValue(true, false) ? children : null;
}
