import { useEffect, useEffectEvent, useState } from "react";
import { Platform } from "react-native";

/** Longer than a correction takes to arrive, and too short to be felt. */
const CORRECTION_MS = 50;

/**
 * For a press that sends, saves or replaces what is being typed. With that press an iPhone corrects the last word, but
 * tells the corrected text only after it: the text would go out as typed, and stand corrected in the emptied field.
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
  // Until the outcome is drawn, a second press would do the same again.
  return (...args: Args) => {
    if (!pressed) setPressed(args);
  };
}
