import { type ComponentRef, useEffect, useRef } from "react";
import { AccessibilityInfo, type Text as NativeText, Platform } from "react-native";
import { FAST_BOTTOM_SHEET_TIMING_CONFIG } from "./theme/motion";

/**
 * Makes the screen reader announce `text` when it appears or changes. Does nothing except on iOS, because the other
 * platforms have live regions.
 */
export function useSaidAloud(text: string | null | undefined | false) {
  useEffect(() => {
    if (!text || Platform.OS !== "ios") return;
    AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
  }, [text]);
}

/**
 * Returns a `ref` for the title of a sheet or dialog. On Android, this hook moves the screen reader to that title when
 * the sheet or dialog opens; otherwise the screen reader would stay on the page behind.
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
