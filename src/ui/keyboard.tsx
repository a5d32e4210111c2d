export {
  KeyboardAvoidingView,
  KeyboardAwareScrollView,
  type KeyboardAwareScrollViewRef,
  KeyboardController,
  KeyboardProvider,
  KeyboardStickyView,
} from "react-native-keyboard-controller";
