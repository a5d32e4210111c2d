import { type ReactNode, startTransition, useEffect, useState } from "react";

/** Renders its children one frame later, so that the rest of a new screen appears at once, even on a slow phone. */
export function Later({ children }: { children: ReactNode }) {
  const [isDue, setIsDue] = useState(false);
  useEffect(() => {
    const frame = requestAnimationFrame(() => startTransition(() => setIsDue(true)));
    return () => cancelAnimationFrame(frame);
  }, []);
  return isDue ? children : null;
}
