import { type ReactNode, startTransition, useEffect, useState } from "react";

/** For what a new screen can show a frame later: the rest then answers the press at once, also on a slow phone. */
export function Later({ children }: { children: ReactNode }) {
  const [isDue, setIsDue] = useState(false);
  useEffect(() => {
    const frame = requestAnimationFrame(() => startTransition(() => setIsDue(true)));
    return () => cancelAnimationFrame(frame);
  }, []);
  return isDue ? children : null;
}
