import type { TextInputProps } from "react-native";

/** Numeric keypads have no return key on iOS: these props give all of them a "done" button. */
export const NUMERIC_KEYBOARD_DONE_PROPS = {
  keyboardType: "number-pad",
  returnKeyType: "done",
  submitBehavior: "blurAndSubmit",
  inputAccessoryViewButtonLabel: "تمام",
} as const satisfies TextInputProps;
