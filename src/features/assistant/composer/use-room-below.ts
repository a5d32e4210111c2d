import { useCallback, useRef, useState } from "react";
import { useWindowDimensions, type View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

/**
 * What lies between the foot of a screen and the edge of the window: the tab bar, or else the part of the phone that
 * must stay free. Whatever follows the keyboard has to know it, since the keyboard comes up from the window's edge.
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
