import { Fragment } from "react";
import { Keyboard, ScrollView, type ScrollViewProps, View, type ViewProps } from "react-native";

// A browser makes room for its keyboard itself and scrolls to the field in use.

type AwareProps = ScrollViewProps & { bottomOffset?: number; disableScrollOnKeyboardHide?: boolean };

export function KeyboardAwareScrollView({ bottomOffset, disableScrollOnKeyboardHide, ...props }: AwareProps) {
  return <ScrollView {...props} />;
}

export function KeyboardAvoidingView({ behavior, ...props }: ViewProps & { behavior?: string }) {
  return <View {...props} />;
}

export function KeyboardStickyView({ offset, ...props }: ViewProps & { offset?: object }) {
  return <View {...props} />;
}

export const KeyboardController = {
  dismiss: async (options?: { keepFocus: boolean }) => options?.keepFocus || Keyboard.dismiss(),
};
export const KeyboardProvider = Fragment;
