import { BottomSheetModalProvider } from "@gorhom/bottom-sheet";
import { Portal } from "heroui-native/portal";
import { Fragment, type ReactNode } from "react";
import { Platform, StyleSheet, View } from "react-native";
import { FullWindowOverlay } from "react-native-screens";

/** On an iPhone an open sheet lies in a window of its own, above all that does not. */
const Window = Platform.OS === "ios" ? FullWindowOverlay : Fragment;

/** Room for the photo picker over an open sheet: the picker needs a host of its own, and the app's lies below. */
export function AboveSheet({ name, children }: { name: string; children: ReactNode }) {
  return (
    <Portal name={name}>
      <Window>
        <View pointerEvents="box-none" style={StyleSheet.absoluteFill}>
          <BottomSheetModalProvider>{children}</BottomSheetModalProvider>
        </View>
      </Window>
    </Portal>
  );
}
