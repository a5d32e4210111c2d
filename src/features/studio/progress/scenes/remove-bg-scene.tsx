/*
 * Draws a solid shape inside a dashed frame, with four tiles that pulse behind it. One linear loop
 * drives both the dashes and the tiles, and each calculation ends a run where it began, so the
 * restart doesn't show.
 */
import Animated, { type SharedValue, useAnimatedProps } from "react-native-reanimated";
import Svg, { Rect } from "react-native-svg";
import { SCENE_BOX, type SceneProps, useSceneLoop } from "./scene";

/**
 * Created once at module level, since a new component type on each render would remount the
 * rectangles.
 */
const MovingRect = Animated.createAnimatedComponent(Rect);

const TILES = [
  { x: 16, y: 16, phase: 0 },
  { x: 66, y: 16, phase: 0.25 },
  { x: 16, y: 66, phase: 0.5 },
  { x: 66, y: 66, phase: 0.75 },
];

/** A product in a selection frame with moving dashes, on the checkerboard that stands for transparency. */
export function RemoveBgScene({ color, mutedColor, size }: SceneProps) {
  const loop = useSceneLoop(1600, "restarts");
  // One dash and gap take 12 units, so 24 is exactly two periods. Another distance has to be a
  // multiple of 12 to avoid a jump.
  const march = useAnimatedProps(() => ({ strokeDashoffset: loop.get() * 24 }));
  return (
    <Svg width={size} height={size} viewBox={SCENE_BOX}>
      {TILES.map((tile) => (
        <PulsingTile key={tile.phase} {...tile} loop={loop} color={mutedColor} />
      ))}
      <Rect x={35} y={28} width={26} height={40} rx={9} fill={color} opacity={0.9} />
      <MovingRect
        x={10}
        y={10}
        width={76}
        height={76}
        rx={16}
        fill="none"
        stroke={mutedColor}
        strokeWidth={2}
        strokeDasharray="6 6"
        animatedProps={march}
      />
    </Svg>
  );
}

type PulsingTileProps = { x: number; y: number; phase: number; loop: SharedValue<number>; color: string };

function PulsingTile({ x, y, phase, loop, color }: PulsingTileProps) {
  // Opacity stays between 0.12 and 0.67. At loop 0 the phases 0, 0.25, 0.5 and 0.75 give 0.395,
  // 0.67, 0.395 and 0.12.
  const pulse = useAnimatedProps(() => ({
    opacity: 0.12 + 0.55 * (0.5 + 0.5 * Math.sin(2 * Math.PI * (loop.get() + phase))),
  }));
  return <MovingRect x={x} y={y} width={13} height={13} rx={3.5} fill={color} animatedProps={pulse} />;
}
