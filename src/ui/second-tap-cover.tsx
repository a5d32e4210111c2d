import { StyleSheet, View } from "react-native";
import { useDeafAtFirst } from "./use-deaf-at-first";

/** Who knows a list chooses quickly. */
const SECOND_TAP_MS = 350;

/** Phones leave out a view without any colour, and Android's gestures would reach through it. */
const COVER = [StyleSheet.absoluteFill, { backgroundColor: "#00000001" }];

/** Takes the second of a double tap, over what the first has just brought. A new `key` has it do so again, as at a close. */
export function SecondTapCover() {
  return useDeafAtFirst(SECOND_TAP_MS) === "auto" ? null : <View style={COVER} />;
}
