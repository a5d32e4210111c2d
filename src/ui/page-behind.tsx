import type { ReactNode } from "react";
import { Platform, View } from "react-native";
import { create } from "zustand";

const useCovers = create(() => ({ open: 0 }));

export const countCover = (change: 1 | -1) => useCovers.setState(({ open }) => ({ open: open + change }));

/**
 * An invisible view, placed first in a window so that a stray Enter does nothing. If no field has the focus when a hand
 * scanner types, Android focuses the first view that it can, and the Enter after the code presses that view.
 */
export const FirstFocus = () =>
  Platform.OS === "android" ? <View focusable importantForAccessibility="no" style={POINT} /> : null;

const POINT = { position: "absolute", width: 1, height: 1 } as const;

/**
 * Hides the page from screen readers while a sheet, dialog or select list is open. Sheets, and on Android also dialogs
 * and select lists, share the page's native window, so a screen reader could otherwise still reach the page. Behind a
 * `Modal`, screen readers ignore the page anyway.
 */
export function PageBehind({ children }: { children: ReactNode }) {
  const isCovered = useCovers(({ open }) => open > 0);
  return (
    <View
      // Otherwise React Native would add or remove this native view whenever `aria-hidden` changes, and rebuild
      // everything in it.
      collapsable={false}
      aria-hidden={isCovered}
      style={{ flex: 1 }}
    >
      <FirstFocus />
      {children}
    </View>
  );
}
