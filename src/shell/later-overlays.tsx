import { usePathname } from "expo-router";
import { useEffect, useState } from "react";
import { type SecondScript, secondScript } from "./use-second-script";
import { whenIdle } from "./when-idle";

/**
 * Loads the second script after the first screen, and then renders the sheets that any screen can open. These can wait,
 * because none of them is open when the app starts.
 */
export function LaterOverlays() {
  const pathname = usePathname();
  const [script, setScript] = useState<SecondScript>();
  useEffect(() => {
    if (pathname === "/" || script) return;
    // If loading fails, for lack of a connection, the next change of `pathname` tries again.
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
