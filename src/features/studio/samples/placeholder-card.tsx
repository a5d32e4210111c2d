/*
 * Draws a bundled picture as a button of exactly the given size; no text is drawn on it, so
 * `label` reaches the user only through a screen reader.
 */
import { Image, type ImageSource } from "expo-image";
import { Pressable, StyleSheet } from "react-native";

type PlaceholderCardProps = {
  /**
   * A number is what `require` gives for a bundled picture in React Native.
   */
  image: ImageSource | number;
  label: string;
  width: number;
  height: number;
  onPress: () => void;
};

/** Shows a picture that is bundled with the app, in place of a sample. */
export function PlaceholderCard({ image, label, width, height, onPress }: PlaceholderCardProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      className="overflow-hidden rounded-2xl bg-surface-secondary active:opacity-85"
      style={{ width, height }}
    >
      <Image
        source={image}
        style={StyleSheet.absoluteFill}
        contentFit="cover"
        accessibilityIgnoresInvertColors
      />
    </Pressable>
  );
}
