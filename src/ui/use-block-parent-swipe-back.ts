import { useIsFocused, useNavigation } from "expo-router";
import { useEffect } from "react";

/**
 * For a screen with `gestureEnabled: false`. On iOS, its parent stack would then handle the back gesture and close as a
 * whole, so this hook also disables the parent's gesture while the screen is focused.
 */
export function useBlockParentSwipeBack(isKept = true) {
  const folder = useNavigation().getParent();
  const isInFront = useIsFocused();
  useEffect(() => {
    if (!isKept || !isInFront) return;
    folder?.setOptions({ gestureEnabled: false });
    return () => folder?.setOptions({ gestureEnabled: true });
  }, [folder, isKept, isInFront]);
}
