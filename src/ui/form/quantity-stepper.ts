import type { ViewStyle } from "react-native";

/** Lays out decrease, value and increase from left to right, even inside a right-to-left row. */
export const QUANTITY_STEPPER_LAYOUT = {
  direction: "ltr",
  flexDirection: "row",
  alignItems: "center",
} as const satisfies ViewStyle;
