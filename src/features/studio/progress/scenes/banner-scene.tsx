/*
 * Moves a row of outlined picture frames to the right inside a clipped square. The frames stand
 * still relative to each other; a single linear loop shifts the view that holds them.
 */
import { View } from "react-native";
import Animated, { useAnimatedStyle } from "react-native-reanimated";
import Svg, { Circle, Path, Rect } from "react-native-svg";
import { type SceneProps, useSceneLoop } from "./scene";

const SLIDES = [0, 1, 2, 3];

/** Banners that slide past, one after the other. */
export function BannerScene({ color, mutedColor, size }: SceneProps) {
  const loop = useSceneLoop(1500, "restarts");
  // A frame is 0.56 of the size wide, so this step leaves a gap of 0.08. At size 100 the frames
  // start 0, 64, 128 and 192 from the right edge.
  const step = 0.64 * size;
  const slide = useAnimatedStyle(() => ({ transform: [{ translateX: loop.get() * step }] }));
  return (
    <View style={{ width: size, height: size, overflow: "hidden" }}>
      <Animated.View style={[{ width: size, height: size }, slide]}>
        {SLIDES.map((index) => (
          <View key={index} style={{ position: "absolute", top: 0.19 * size, right: index * step }}>
            <Slide size={size} isLit={index % 2 === 1} color={index % 2 === 1 ? color : mutedColor} />
          </View>
        ))}
      </Animated.View>
    </View>
  );
}

function Slide({ size, isLit, color }: { size: number; isLit: boolean; color: string }) {
  // The box is taller than the drawing, which is therefore scaled to the width and centred. With
  // the top offset of 0.19 used above, 0.19 + 0.62 + 0.19 fills the height.
  return (
    <Svg width={0.56 * size} height={0.62 * size} viewBox="0 0 56 40">
      <Rect
        x={1.5}
        y={1.5}
        width={53}
        height={37}
        rx={8}
        fill="none"
        stroke={color}
        strokeWidth={isLit ? 2.6 : 2}
        opacity={isLit ? 1 : 0.55}
      />
      <Circle cx={17} cy={14} r={4} fill={color} opacity={0.8} />
      <Path
        d="M8 32L20 21L29 28L38 19L48 32"
        fill="none"
        stroke={color}
        strokeWidth={2.4}
        strokeLinecap="round"
        strokeLinejoin="round"
        opacity={0.9}
      />
    </Svg>
  );
}
