import { BottomSheetModalProvider } from "@gorhom/bottom-sheet";
import { Portal } from "heroui-native/portal";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

/** Room for the photo picker over an open sheet: the picker needs a host of its own, and the app's lies below. */
export function AboveSheet({ name, children }: { name: string; children: ReactNode }) {
  return (
    <Portal name={name}>
      <View pointerEvents="box-none" style={StyleSheet.absoluteFill}>
        <BottomSheetModalProvider>{children}</BottomSheetModalProvider>
      </View>
    </Portal>
  );
}
