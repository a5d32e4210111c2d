import { LinearGradient } from "expo-linear-gradient";
import { StyleSheet, View } from "react-native";

const FADE = 30;
/** Opacity 0.92 as an alpha byte. */
const NEARLY_FULL = "EB";

type ComposeBackdropProps = {
  background: string;
  /** A negative value extends the backdrop below the composer. */
  bottom: number;
};

/** Lets the messages fade away behind the composer. */
export function ComposeBackdrop({ background, bottom }: ComposeBackdropProps) {
  return (
    <View pointerEvents="none" style={[StyleSheet.absoluteFill, { top: -FADE, bottom }]}>
      <LinearGradient colors={[`${background}00`, background + NEARLY_FULL]} style={{ height: FADE }} />
      <View style={{ flex: 1, backgroundColor: background + NEARLY_FULL }} />
    </View>
  );
}
