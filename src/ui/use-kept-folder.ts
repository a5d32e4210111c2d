import { useIsFocused, useNavigation } from "expo-router";
import { useEffect } from "react";

/** For a page that refuses the swipe back: an iPhone gives it to the stack around, and the whole folder would close. */
export function useKeptFolder(isKept = true) {
  const folder = useNavigation().getParent();
  const isInFront = useIsFocused();
  useEffect(() => {
    if (!isKept || !isInFront) return;
    folder?.setOptions({ gestureEnabled: false });
    return () => folder?.setOptions({ gestureEnabled: true });
  }, [folder, isKept, isInFront]);
}
