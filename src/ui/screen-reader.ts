import { type ComponentRef, useEffect, useRef } from "react";
import { AccessibilityInfo, type Text as NativeText, Platform } from "react-native";
import { FAST_BOTTOM_SHEET_TIMING_CONFIG } from "./theme/motion";

/** Has the screen reader announce a text that appears or changes. Only on iOS: other platforms have live regions. */
export function useSaidAloud(text: string | null | undefined | false) {
  useEffect(() => {
    if (!text || Platform.OS !== "ios") return;
    AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
  }, [text]);
}

/**
 * Returns a `ref` for the title of a sheet or dialog. On Android, the screen reader would otherwise stay on the page
 * behind: this moves it to the title.
 */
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
