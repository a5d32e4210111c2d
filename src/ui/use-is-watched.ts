import { useIsFocused } from "expo-router";
import { useEffect, useState } from "react";
import { AppState } from "react-native";

/** Whether the user can see this screen: it is focused, and the app is in the foreground. Otherwise, pause polling. */
export function useIsWatched(): boolean {
  const isFocused = useIsFocused();
  const [isActive, setIsActive] = useState(() => AppState.currentState === "active");
  useEffect(() => {
    const listener = AppState.addEventListener("change", (state) => setIsActive(state === "active"));
    return () => listener.remove();
  }, []);
  return isFocused && isActive;
}
