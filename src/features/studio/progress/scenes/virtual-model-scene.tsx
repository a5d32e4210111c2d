import Animated, { useAnimatedProps } from "react-native-reanimated";
import Svg, { Circle, Path, Rect } from "react-native-svg";
import { SCENE_BOX, type SceneProps, useSceneLoop } from "./scene";

const MovingCircle = Animated.createAnimatedComponent(Circle);
const MovingPath = Animated.createAnimatedComponent(Path);

// Dash lengths, slightly longer than the lines, so that no part of them is visible at the start of the animation.
const HEAD = 90;
const SHOULDERS = 96;

/** Head and shoulders that draw themselves. */
export function VirtualModelScene({ color, mutedColor, size }: SceneProps) {
  const loop = useSceneLoop(1400, "swings");
  const head = useAnimatedProps(() => ({ strokeDashoffset: HEAD * (1 - loop.get()) }));
  const shoulders = useAnimatedProps(() => ({ strokeDashoffset: SHOULDERS * (1 - loop.get()) }));
  const line = { fill: "none", stroke: color, strokeWidth: 2.6, strokeLinecap: "round" } as const;
  return (
    <Svg width={size} height={size} viewBox={SCENE_BOX}>
      <Rect
        x={10}
        y={10}
        width={76}
        height={76}
        rx={16}
        fill="none"
        stroke={mutedColor}
        strokeWidth={1.5}
        opacity={0.35}
      />
      <MovingCircle {...line} cx={48} cy={36} r={13} strokeDasharray={`${HEAD}`} animatedProps={head} />
      <MovingPath
        {...line}
        d="M19 80a29 26 0 0 1 58 0"
        strokeDasharray={`${SHOULDERS}`}
        animatedProps={shoulders}
      />
    </Svg>
  );
}
