/*
 * Draws the corners of a square with the given side, as four absolutely placed views inside one
 * box. The box ignores touches, so they reach whatever lies beneath it.
 */
import { StyleSheet, View } from "react-native";

const BRACKET = 40;
const THICKNESS = 4;
const ROUNDING = 8;

/** Four corner brackets that show where to hold the barcode. */
export const AimingFrame = ({ side }: { side: number }) => (
  <View pointerEvents="none" style={{ width: side, height: side }}>
    <View style={[styles.bracket, styles.topLeft]} />
    <View style={[styles.bracket, styles.topRight]} />
    <View style={[styles.bracket, styles.bottomLeft]} />
    <View style={[styles.bracket, styles.bottomRight]} />
  </View>
);

/**
 * Each corner draws just the two borders on its outer edges and rounds the point where they meet.
 * Borders on all sides would turn the brackets into small squares.
 */
const styles = StyleSheet.create({
  bracket: { position: "absolute", width: BRACKET, height: BRACKET, borderColor: "#d97757" },
  topLeft: {
    top: 0,
    left: 0,
    borderTopWidth: THICKNESS,
    borderLeftWidth: THICKNESS,
    borderTopLeftRadius: ROUNDING,
  },
  topRight: {
    top: 0,
    right: 0,
    borderTopWidth: THICKNESS,
    borderRightWidth: THICKNESS,
    borderTopRightRadius: ROUNDING,
  },
  bottomLeft: {
    bottom: 0,
    left: 0,
    borderBottomWidth: THICKNESS,
    borderLeftWidth: THICKNESS,
    borderBottomLeftRadius: ROUNDING,
  },
  bottomRight: {
    bottom: 0,
    right: 0,
    borderBottomWidth: THICKNESS,
    borderRightWidth: THICKNESS,
    borderBottomRightRadius: ROUNDING,
  },
});
