/*
 * Provides the pictures for the loading effects. `FrostedImage` stacks two copies of one picture
 * and fades the more blurred one on top, so only an opacity is animated and the blur radii stay
 * fixed.
 */
import { Image } from "expo-image";
import { StyleSheet } from "react-native";
import Animated, { useAnimatedStyle } from "react-native-reanimated";
import { useProgressValue } from "./use-loop";

type EffectImageProps = { uri: string; blurRadius?: number; contentFit?: "cover" | "contain" };

/** A picture that fills its parent. */
export const EffectImage = ({ uri, blurRadius, contentFit = "cover" }: EffectImageProps) => (
  <Image
    source={{ uri }}
    style={StyleSheet.absoluteFill}
    contentFit={contentFit}
    blurRadius={blurRadius}
    cachePolicy="memory-disk"
    accessibilityIgnoresInvertColors
  />
);

/** A blurred picture that gets sharper as `progress` grows from 0 to 1. */
export function FrostedImage({ uri, progress }: { uri: string; progress: number }) {
  // Opacity of the top copy: 1 at the start, 0.625 halfway and 0.25 at the end, so some frost
  // remains.
  const frost = useProgressValue(1 - 0.75 * progress);
  const look = useAnimatedStyle(() => ({ opacity: frost.get() }));
  return (
    <>
      <EffectImage uri={uri} blurRadius={6} />
      <Animated.View style={[StyleSheet.absoluteFill, look]}>
        <EffectImage uri={uri} blurRadius={28} />
      </Animated.View>
    </>
  );
}
