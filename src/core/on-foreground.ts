import { AppState } from "react-native";

/** Calls `listener` each time the app returns to the foreground. Returns a function that unsubscribes. */
export function onForeground(listener: () => void): () => void {
  const subscription = AppState.addEventListener("change", (state) => {
    if (state === "active") listener();
  });
  return () => subscription.remove();
}
