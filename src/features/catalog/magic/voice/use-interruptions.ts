import { useEffect, useEffectEvent, useState } from "react";
import { AccessibilityInfo, AppState, BackHandler, Platform } from "react-native";

/** Whether a screen reader is on. False in browsers, where react-native-web always reports one. */
export function useScreenReader(): boolean {
  const [isOn, setOn] = useState(false);
  useEffect(() => {
    if (Platform.OS === "web") return;
    void AccessibilityInfo.isScreenReaderEnabled().then(setOn);
    const listener = AccessibilityInfo.addEventListener("screenReaderChanged", setOn);
    return () => listener.remove();
  }, []);
  return isOn;
}

/**
 * Calls `interrupt` when the app leaves the foreground, a system panel covers it, or the back button is pressed.
 * `interrupt` returns whether it has stopped anything: if so, the back button does nothing else.
 */
export function useInterruptions(interrupt: (isBack: boolean) => boolean) {
  const tell = useEffectEvent(interrupt);
  useEffect(() => {
    const listeners = [
      AppState.addEventListener("change", (next) => {
        if (next !== "active") tell(false);
      }),
      // On Android, the state stays "active" while the notification panel is open: only "blur" reports it.
      ...(Platform.OS === "android" ? [AppState.addEventListener("blur", () => tell(false))] : []),
      BackHandler.addEventListener("hardwareBackPress", () => tell(true)),
    ];
    return () => {
      for (const listener of listeners) listener?.remove();
    };
  }, []);
}
