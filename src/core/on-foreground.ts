import { AppState } from "react-native";

/**
 * Calls `listener` each time the app returns to the foreground, also after a system dialog such as a permission
 * request. Returns a function that unsubscribes.
 */
export function onForeground(listener: () => void): () => void {
  const subscription = AppState.addEventListener("change", (state) => {
    if (state === "active") listener();
  });
  return () => subscription.remove();
}
