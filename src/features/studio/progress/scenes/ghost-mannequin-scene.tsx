/*
 * Draws a shirt outline that rises and brightens, then sinks and dims, above a fixed shadow. The
 * shadow has its own full-size drawing behind the shirt, so the animated view moves only the
 * shirt.
 */
import { StyleSheet, View } from "react-native";
import Animated, { useAnimatedStyle } from "react-native-reanimated";
import Svg, { Path, Rect } from "react-native-svg";
import { SCENE_BOX, type SceneProps, useSceneLoop } from "./scene";

/**
 * Drawn on a 24 by 24 grid, which the `viewBox` of the shirt has to match.
 */
const SHIRT = "M8.5 4L6 6.5L7.7 8.8L9 8L9 19.5L15 19.5L15 8L16.3 8.8L18 6.5L15.5 4L13.5 5.8L10.5 5.8Z";

/** An empty shirt that floats above its shadow. */
export function GhostMannequinScene({ color, mutedColor, size }: SceneProps) {
  const loop = useSceneLoop(1300, "swings");
  // At 0 the shirt is 0.08 of the size lower with opacity 0.45; at 1, also the resting value under
  // reduced motion, it is centred and opaque.
  const float = useAnimatedStyle(() => ({
    opacity: 0.45 + 0.55 * loop.get(),
    transform: [{ translateY: (1 - loop.get()) * 0.08 * size }],
  }));
  return (
    <View className="items-center justify-center" style={{ width: size, height: size }}>
      <Svg width={size} height={size} viewBox={SCENE_BOX} style={StyleSheet.absoluteFill}>
        <Rect x={30} y={80} width={36} height={5} rx={2.5} fill={mutedColor} opacity={0.45} />
      </Svg>
      <Animated.View style={float}>
        <Svg width={0.62 * size} height={0.62 * size} viewBox="0 0 24 24">
          <Path
            d={SHIRT}
            fill="none"
            stroke={color}
            strokeWidth={1.7}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
        </Svg>
      </Animated.View>
    </View>
  );
}
