import type { ViewStyle } from "react-native";

/** Decrease, value, increase: in this order from the left, also inside a row that runs from the right. */
export const QUANTITY_STEPPER_LAYOUT = {
  direction: "ltr",
  flexDirection: "row",
  alignItems: "center",
} as const satisfies ViewStyle;
