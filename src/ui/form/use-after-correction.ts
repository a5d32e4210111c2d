import { useEffect, useEffectEvent, useState } from "react";
import { Platform } from "react-native";

/** Long enough for the corrected text to arrive, and too short to be noticed. */
const CORRECTION_MS = 50;

/**
 * Wraps the handler of a button that sends, saves or replaces the text being typed, and delays it on iOS. There, the
 * press autocorrects the last word, but the corrected text arrives only after the press: without the delay, the
 * uncorrected text would be sent, and the corrected one would reappear in the emptied field.
 */
export function useAfterCorrection<Args extends unknown[]>(act: (...args: Args) => unknown) {
  const [pressed, setPressed] = useState<Args | null>(null);
  const actOnCorrected = useEffectEvent(act);
  useEffect(() => {
    if (!pressed) return;
    const timer = setTimeout(() => {
      setPressed(null);
      actOnCorrected(...pressed);
    }, CORRECTION_MS);
    return () => clearTimeout(timer);
  }, [pressed]);

  if (Platform.OS !== "ios") return act;
  // Ignore further presses until the result has rendered: they would do the same again.
  return (...args: Args) => {
    if (!pressed) setPressed(args);
  };
}
