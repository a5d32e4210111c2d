import type { ViewStyle } from "react-native";

/** A row with the minus button, the quantity and the plus button, left to right even inside a right-to-left parent. */
export const QUANTITY_STEPPER_LAYOUT = {
  direction: "ltr",
  flexDirection: "row",
  alignItems: "center",
} as const satisfies ViewStyle;
