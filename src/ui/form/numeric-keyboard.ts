import type { TextInputProps } from "react-native";
import { refocusOnTouch } from "./hand-scanner";

/** Props for number inputs. They add a "done" button above the numeric keypad of iOS, which has no return key. */
export const NUMERIC_KEYBOARD_DONE_PROPS = {
  keyboardType: "number-pad",
  returnKeyType: "done",
  submitBehavior: "blurAndSubmit",
  inputAccessoryViewButtonLabel: "تمام",
  onStartShouldSetResponderCapture: refocusOnTouch,
} as const satisfies TextInputProps;
