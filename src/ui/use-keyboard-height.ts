import { useEffect, useState } from "react";
import { Keyboard, Platform } from "react-native";

// iOS tells in time to move along with the keyboard.
const [SHOWN, HIDDEN] =
  Platform.OS === "ios"
    ? (["keyboardWillShow", "keyboardWillHide"] as const)
    : (["keyboardDidShow", "keyboardDidHide"] as const);

/** How much of the window the keyboard covers; 0 while it is closed. */
export function useKeyboardHeight(): number {
  const [height, setHeight] = useState(() => Keyboard.metrics?.()?.height ?? 0);
  useEffect(() => {
    const listeners = [
      Keyboard.addListener(SHOWN, ({ endCoordinates }) => setHeight(endCoordinates.height)),
      Keyboard.addListener(HIDDEN, () => setHeight(0)),
    ];
    return () => {
      for (const listener of listeners) listener.remove();
    };
  }, []);
  return height;
}
