import { Fragment } from "react";
import { Keyboard, ScrollView, type ScrollViewProps, View, type ViewProps } from "react-native";

// Stand-ins for the native components, which are not needed in a browser, because it makes room for its keyboard and
// scrolls to the focused field itself.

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
