import { type ReactNode, useEffect } from "react";
import { Platform, View } from "react-native";
import { create } from "zustand";

type InFrontProps = { isOpen: boolean; onBack: () => void };

const useWindows = create(() => ({ open: 0 }));
const count = (change: 1 | -1) => useWindows.setState(({ open }) => ({ open: open + change }));

/** A phone keeps its focus and its way back to the window in front by itself; a screen reader is told by `PageBehind`. */
export function InFront({ isOpen }: InFrontProps) {
  useEffect(() => {
    if (!isOpen) return;
    count(1);
    return () => count(-1);
  }, [isOpen]);
  return null;
}

/** Android draws sheets and dialogs in the window of the page, which a screen reader leaves out meanwhile. */
export function PageBehind({ children }: { children: ReactNode }) {
  const isCovered = useWindows(({ open }) => open > 0);
  if (Platform.OS !== "android") return children;
  return (
    <View
      // Without it the view would come and go, and everything in it would be built anew.
      collapsable={false}
      importantForAccessibility={isCovered ? "no-hide-descendants" : "auto"}
      style={{ flex: 1 }}
    >
      {children}
    </View>
  );
}

export const useBrowserBack = (_isTaken: boolean, _onBack: () => void) => {};
