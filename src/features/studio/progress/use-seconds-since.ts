import { useEffect, useState } from "react";

const TICK_MS = 1000;

/**
 * Returns the seconds since `startedAt`, not rounded, or 0 if it is missing, invalid or in the future. The value is
 * updated every second while `ticks` is true.
 */
export function useSecondsSince(startedAt: string | number | null | undefined, ticks = true): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    if (!ticks) return;
    const timer = setInterval(() => setNow(Date.now()), TICK_MS);
    return () => clearInterval(timer);
  }, [ticks]);
  if (startedAt === null || startedAt === undefined) return 0;
  const seconds = (now - new Date(startedAt).getTime()) / 1000;
  return Number.isFinite(seconds) ? Math.max(0, seconds) : 0;
}
