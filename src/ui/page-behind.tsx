import type { ReactNode } from "react";
import { Platform, View } from "react-native";
import { create } from "zustand";

const useCovers = create(() => ({ open: 0 }));

export const countCover = (change: 1 | -1) => useCovers.setState(({ open }) => ({ open: open + change }));

/**
 * Stands first in a window. With no cursor anywhere, Android gives the focus to the first that can take it as soon as a
 * hand scanner types, and the Enter behind the code would press that.
 */
export const FirstFocus = () =>
  Platform.OS === "android" ? <View focusable importantForAccessibility="no" style={POINT} /> : null;

const POINT = { position: "absolute", width: 1, height: 1 } as const;

/**
 * Sheets lie in the window of the page, on Android dialogs too: a screen reader leaves the page out meanwhile. Behind a
 * `Modal` it does so by itself.
 */
export function PageBehind({ children }: { children: ReactNode }) {
  const isCovered = useCovers(({ open }) => open > 0);
  return (
    <View
      // Without it the view would come and go, and everything in it would be built anew.
      collapsable={false}
      aria-hidden={isCovered}
      style={{ flex: 1 }}
    >
      <FirstFocus />
      {children}
    </View>
  );
}
