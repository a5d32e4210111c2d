import { useEffect, useState } from "react";
import { AccessibilityInfo } from "react-native";
import { useReducedMotion as useReducedMotionAtStart } from "react-native-reanimated";

/** Whether the user prefers reduced motion. Updates when the setting changes while the app runs. */
export function useReducedMotion(): boolean {
  const atStart = useReducedMotionAtStart();
  const [changed, setChanged] = useState<boolean>();
  useEffect(() => {
    const listener = AccessibilityInfo.addEventListener("reduceMotionChanged", setChanged);
    return () => listener?.remove();
  }, []);
  return changed ?? atStart;
}
