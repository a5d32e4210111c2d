import { useEffect, useEffectEvent, useState } from "react";
import { AccessibilityInfo, AppState, BackHandler, Platform } from "react-native";

/** Whether the phone reads the screen aloud. A browser always says so, and is not believed. */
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

/** Another app or a system panel comes in front, or the user goes back; `interrupt` tells whether it stopped anything. */
export function useInterruptions(interrupt: (isBack: boolean) => boolean) {
  const tell = useEffectEvent(interrupt);
  useEffect(() => {
    const listeners = [
      AppState.addEventListener("change", (next) => {
        if (next !== "active") tell(false);
      }),
      // Only Android tells when the app loses the focus and stays in sight.
      ...(Platform.OS === "android" ? [AppState.addEventListener("blur", () => tell(false))] : []),
      BackHandler.addEventListener("hardwareBackPress", () => tell(true)),
    ];
    return () => {
      for (const listener of listeners) listener?.remove();
    };
  }, []);
}
