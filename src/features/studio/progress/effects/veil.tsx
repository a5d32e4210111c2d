import { StyleSheet, View } from "react-native";

/** Covers a picture with the translucent surface colour, to make it less prominent. */
export const Veil = ({ opacity }: { opacity: number }) => (
  <View className="bg-surface" style={[StyleSheet.absoluteFill, { opacity }]} />
);
