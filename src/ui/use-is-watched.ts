import { useIsFocused } from "expo-router";
import { useEffect, useState } from "react";
import { AppState } from "react-native";

/** Whether this screen is focused and the app is in the foreground. For example, polling pauses while this is false. */
export function useIsWatched(): boolean {
  const isFocused = useIsFocused();
  const [isActive, setIsActive] = useState(() => AppState.currentState === "active");
  useEffect(() => {
    const listener = AppState.addEventListener("change", (state) => setIsActive(state === "active"));
    return () => listener.remove();
  }, []);
  return isFocused && isActive;
}
