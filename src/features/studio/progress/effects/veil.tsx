import { StyleSheet, View } from "react-native";

/** Tones a picture down towards the colour of the ground. */
export const Veil = ({ opacity }: { opacity: number }) => (
  <View className="bg-surface" style={[StyleSheet.absoluteFill, { opacity }]} />
);
