import { type GestureResponderEvent, Keyboard, Platform, TextInput, type TextInputProps } from "react-native";

/**
 * For `onStartShouldSetResponderCapture` of number inputs: lets a touch select the old number again after Android's back
 * button has closed the keyboard. The field then still has the focus, but Android selects text only when a field gets
 * the focus. So blur the field, and the touch focuses it again.
 */
export function refocusOnTouch({ target }: GestureResponderEvent) {
  if (Platform.OS !== "android" || Keyboard.isVisible()) return false;
  // Never blur another field: the touch may start a scroll, and a hand scanner's next code would be lost.
  if (TextInput.State.currentlyFocusedInput() === target) Keyboard.dismiss();
  return false;
}

/** Props for number inputs. They add a "done" button above the numeric keypad of iOS, which has no return key. */
export const NUMERIC_KEYBOARD_DONE_PROPS = {
  keyboardType: "number-pad",
  returnKeyType: "done",
  submitBehavior: "blurAndSubmit",
  inputAccessoryViewButtonLabel: "تمام",
  onStartShouldSetResponderCapture: refocusOnTouch,
} as const satisfies TextInputProps;
