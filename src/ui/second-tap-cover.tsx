import { StyleSheet, View } from "react-native";
import { useDeafAtFirst } from "./use-deaf-at-first";

/** Who knows a list chooses quickly. */
const SECOND_TAP_MS = 350;

/** Takes the second of a double tap, over what the first has just brought. A new `key` has it do so again, as at a close. */
export function SecondTapCover() {
  if (useDeafAtFirst(SECOND_TAP_MS) === "auto") return null;
  // Phones leave out a view that shows nothing, unless it is told to stay.
  return <View collapsable={false} style={COVER} />;
}

// Through a view without any colour Android's gestures reach what lies below, such as a sheet's backdrop.
const COVER = [StyleSheet.absoluteFill, { backgroundColor: "#00000001" }];
