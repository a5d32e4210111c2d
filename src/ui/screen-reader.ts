import { type ComponentRef, useEffect, useRef } from "react";
import { AccessibilityInfo, type Text as NativeText, Platform } from "react-native";
import { FAST_BOTTOM_SHEET_TIMING_CONFIG } from "./theme/motion";

/** Says a text aloud when it comes or changes. Elsewhere live regions do it, which an iPhone lacks. */
export function useSaidAloud(text: string | null | undefined | false) {
  useEffect(() => {
    if (!text || Platform.OS !== "ios") return;
    AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
  }, [text]);
}

/** `ref` of the title of a sheet: on Android the reader stays on the page behind until it is called. */
export function useReadFirst() {
  const title = useRef<ComponentRef<typeof NativeText>>(null);
  useEffect(() => {
    if (Platform.OS !== "android") return;
    const timer = setTimeout(() => {
      if (title.current) AccessibilityInfo.sendAccessibilityEvent(title.current, "focus");
    }, FAST_BOTTOM_SHEET_TIMING_CONFIG.duration + 140);
    return () => clearTimeout(timer);
  }, []);
  return title;
}
