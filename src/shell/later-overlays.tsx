import { usePathname } from "expo-router";
import { useEffect, useState } from "react";
import { type SecondScript, secondScript } from "./use-second-script";
import { whenIdle } from "./when-idle";

/** The sheets above the screens. None is open at a start, so they come once the first screen stands. */
export function LaterOverlays() {
  const pathname = usePathname();
  const [script, setScript] = useState<SecondScript>();
  useEffect(() => {
    if (pathname === "/" || script) return;
    // Without a connection the next path is another chance.
    return whenIdle(() =>
      secondScript().then(
        (arrived) => {
          setScript(arrived);
          whenIdle(arrived.readAhead);
        },
        () => {},
      ),
    );
  }, [pathname, script]);
  return script ? <script.AppOverlays /> : null;
}
