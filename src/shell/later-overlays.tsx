import { usePathname } from "expo-router";
import { useEffect, useState } from "react";
import { type SecondScript, secondScript } from "./use-second-script";
import { whenIdle } from "./when-idle";

/** The sheets that any screen can open. None is open when the app starts, so they load after the first screen. */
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
