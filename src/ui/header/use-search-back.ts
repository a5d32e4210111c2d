import { useFocusEffect } from "expo-router";
import { useCallback, useEffectEvent } from "react";
import { BackHandler } from "react-native";

/** While a search is open on the focused page, Android's back button closes the search instead of leaving the page. */
export function useSearchBack(isOpen: boolean, onClose: () => void) {
  const close = useEffectEvent(onClose);
  useFocusEffect(
    useCallback(() => {
      if (!isOpen) return;
      // Android calls the newest listener first. A new one after each letter would come before that of an open sheet.
      const back = BackHandler.addEventListener("hardwareBackPress", () => {
        close();
        return true;
      });
      return () => back.remove();
    }, [isOpen]),
  );
}
