import type { TextInputProps } from "react-native";

/** Numeric keypads have no return key of their own: this gives every one of them a way to finish. */
export const NUMERIC_KEYBOARD_DONE_PROPS = {
  keyboardType: "number-pad",
  returnKeyType: "done",
  submitBehavior: "blurAndSubmit",
  inputAccessoryViewButtonLabel: "تمام",
} as const satisfies TextInputProps;
