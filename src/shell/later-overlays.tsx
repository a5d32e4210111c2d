import { usePathname } from "expo-router";
import { useEffect, useState } from "react";
import { whenIdle } from "./startup-metrics";
import { useSecondScript } from "./use-second-script";

/** The sheets above the screens. None is open at a start, so they come once the first screen stands. */
export function LaterOverlays() {
  const hasLanded = usePathname() !== "/";
  const [isTime, setIsTime] = useState(false);
  useEffect(() => (hasLanded ? whenIdle(() => setIsTime(true)) : undefined), [hasLanded]);
  const script = useSecondScript(isTime);
  return isTime && script ? <script.AppOverlays /> : null;
}
