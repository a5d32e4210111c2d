import { useCallback, useRef, useState } from "react";
import { useWindowDimensions, type View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

/**
 * Measures the space at the bottom of a screen: `covered` is the height of everything below the screen, such as the tab
 * bar, and `free` is the part of the safe area that the screen itself has to keep free. A view that follows the
 * keyboard must subtract both, because the keyboard's height is measured from the bottom of the window.
 */
export function useRoomBelow() {
  const foot = useRef<View>(null);
  const { height } = useWindowDimensions();
  const { bottom: safeArea } = useSafeAreaInsets();
  const [covered, setCovered] = useState(0);
  const measure = useCallback(() => {
    foot.current?.measureInWindow((_, y, __, ownHeight) => setCovered(Math.max(0, height - y - ownHeight)));
  }, [height]);
  const free = Math.max(0, safeArea - covered);
  return { foot, measure, free, covered };
}
