import { useEffect, useState } from "react";
import { Keyboard, Platform } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

// Only iOS reports the keyboard before it moves, so that the screen can move along with it.
const [SHOWN, HIDDEN] =
  Platform.OS === "ios"
    ? (["keyboardWillShow", "keyboardWillHide"] as const)
    : (["keyboardDidShow", "keyboardDidHide"] as const);

/** How much of the window the keyboard covers; 0 while it is closed. */
export function useKeyboardHeight(): number {
  const { bottom } = useSafeAreaInsets();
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
  // Android's keyboard height excludes the system navigation bar, but the app's window extends behind that bar.
  return height > 0 && Platform.OS === "android" ? height + bottom : height;
}
