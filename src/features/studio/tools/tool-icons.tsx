/*
 * Draws the studio's tool icons as line art on a shared grid of 32 by 32 units. Each icon passes
 * its props to `Frame`, which sets the size and the stroke that the shapes inside inherit.
 * `Sparkle` is filled instead of stroked, so it cannot inherit the colour and is given
 * `props.color` directly. Shapes have no fill and hide nothing behind them, so lines that should
 * look covered are left out of the paths.
 */
import type { ReactNode } from "react";
import Svg, { Circle, Path, Rect } from "react-native-svg";

export type ToolIconProps = { size?: number; color: string };

type FrameProps = ToolIconProps & { children: ReactNode };

/**
 * Everything scales with `size`, the stroke too: at the default 30, a width of 1.6 units becomes
 * 1.5 on screen. Coordinates in the icons stay in grid units whatever the size.
 */
function Frame({ size = 30, color, children }: FrameProps) {
  return (
    <Svg
      width={size}
      height={size}
      viewBox="0 0 32 32"
      fill="none"
      stroke={color}
      strokeWidth={1.6}
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      {children}
    </Svg>
  );
}

type SparkleProps = { x: number; y: number; r: number; color: string };

/** A small star whose sides bend towards its middle. */
function Sparkle({ x, y, r, color }: SparkleProps) {
  // Each side is a quadratic curve between two tips with the centre as its control point, which
  // pulls it inwards. For x 26.5, y 6 and r 3.4 the tips lie at y 2.6 and 9.4, and at x 23.1 and
  // 29.9.
  const middle = `Q${x} ${y}`;
  return (
    <Path
      d={`M${x} ${y - r}${middle} ${x + r} ${y}${middle} ${x} ${y + r}${middle} ${x - r} ${y}${middle} ${x} ${y - r}Z`}
      fill={color}
      stroke="none"
    />
  );
}

export function StoryToolIcon(props: ToolIconProps) {
  return (
    <Frame {...props}>
      <Rect x={7} y={4} width={15} height={24} rx={4} />
      <Path d="M10.5 8h3M15.5 8h3M12 23.5h5" />
      <Circle cx={14.5} cy={15.5} r={3.5} />
      <Sparkle x={26.5} y={6} r={3.4} color={props.color} />
    </Frame>
  );
}

export function PostToolIcon(props: ToolIconProps) {
  return (
    <Frame {...props}>
      <Rect x={4} y={8} width={20} height={20} rx={5} />
      <Circle cx={10.5} cy={14.5} r={2} />
      <Path d="M4.5 24.5l5.5-5 3.5 3 4.5-4.5 6 5.5" />
      <Sparkle x={27} y={5.5} r={3.4} color={props.color} />
    </Frame>
  );
}

/**
 * The ring under the bag is an open curve that stops at x 7 and x 25. The bag's base spans 9.8 to
 * 22.2, so the missing back of the ring looks hidden behind it.
 */
export function StagingToolIcon(props: ToolIconProps) {
  return (
    <Frame {...props}>
      <Path d="M11 11.5h10l1.2 11.5H9.8zM13.2 11.5V10a2.8 2.8 0 0 1 5.6 0v1.5" />
      <Path d="M7 21.6c-1.9.6-3 1.4-3 2.4 0 2.2 5.4 4 12 4s12-1.8 12-4c0-1-1.1-1.8-3-2.4" />
      <Sparkle x={6} y={9.5} r={2.8} color={props.color} />
      <Sparkle x={26} y={6.5} r={3.4} color={props.color} />
    </Frame>
  );
}

export function RemoveBgToolIcon(props: ToolIconProps) {
  return (
    <Frame {...props}>
      <Path d="M4 10V7a3 3 0 0 1 3-3h3M22 4h3a3 3 0 0 1 3 3v3M28 22v3a3 3 0 0 1-3 3h-3M10 28H7a3 3 0 0 1-3-3v-3" />
      <Path d="M14 8h4v3l2 2.4c.6.7 1 1.4 1 2.3V23a1.5 1.5 0 0 1-1.5 1.5h-7A1.5 1.5 0 0 1 11 23v-7.3c0-.9.4-1.6 1-2.3L14 11zM11 18.5h10" />
    </Frame>
  );
}

/**
 * The outer tips of the stars reach x 2 on the left and x 30 on the right, which leaves the same
 * margin on both sides.
 */
export function VirtualModelToolIcon(props: ToolIconProps) {
  return (
    <Frame {...props}>
      <Path d="M13 4.5h5c0 3.2 4 3.6 4 7 0 3-2.6 4-2.6 6.4 0 1.6 1.1 2.5 1.1 4.1h-10c0-1.6 1.1-2.5 1.1-4.1 0-2.4-2.6-3.4-2.6-6.4 0-3.4 4-3.8 4-7z" />
      <Path d="M15.5 22v6M11.5 28h8" />
      <Sparkle x={4.6} y={17} r={2.6} color={props.color} />
      <Sparkle x={26} y={6} r={3.2} color={props.color} />
      <Sparkle x={27.6} y={17.5} r={2.4} color={props.color} />
    </Frame>
  );
}

/**
 * The hook's path ends at 16, 9.5, exactly where the garment's path begins; move both together or
 * a gap appears.
 */
export function MannequinToolIcon(props: ToolIconProps) {
  return (
    <Frame {...props}>
      <Path d="M14 5.6a2 2 0 1 1 2.9 1.8c-.6.3-.9.7-.9 1.3v.8" />
      <Path d="M16 9.5l7 3.5 5 5.5-3.6 3-1.9-1.8V28h-13v-8.3l-1.9 1.8-3.6-3L9 13z" />
    </Frame>
  );
}

/**
 * The star's lowest tip is at y 8, two units above the frame's top edge at y 10.
 */
export function BannerToolIcon(props: ToolIconProps) {
  return (
    <Frame {...props}>
      <Rect x={3} y={10} width={26} height={16} rx={3.5} />
      <Path d="M4 23l4-4.5 2.8 2.8 2.4-2.3 3.3 3.8M20.5 16H25M19 20h6" />
      <Sparkle x={26.5} y={5} r={3} color={props.color} />
    </Frame>
  );
}

export function BrandToolIcon(props: ToolIconProps) {
  return (
    <Frame {...props}>
      <Path d="M15 4.5C8.6 4.5 4 9.3 4 15.200S8.5 26 14.4 26c1.7 0 2.6-1 2.6-2.3 0-1.5-1.2-1.9-1.2-3.3 0-1.2 1-2.1 2.3-2.100H21c3.1 0 5-2 5-5 0-5.2-4.8-8.8-11-8.800z" />
      <Circle cx={9.8} cy={13} r={1.2} />
      <Circle cx={14.6} cy={9.6} r={1.2} />
      <Circle cx={20} cy={11.6} r={1.2} />
      <Sparkle x={25.5} y={25.5} r={3.4} color={props.color} />
    </Frame>
  );
}

/**
 * Only the top and right edges of the rear picture are drawn, four units up and to the right of
 * the front one: y 7 against 11, and x 25 against 21.
 */
export function BatchToolIcon(props: ToolIconProps) {
  return (
    <Frame {...props}>
      <Rect x={4} y={11} width={17} height={17} rx={4} />
      <Path d="M9.5 7h11.500a4 4 0 0 1 4 4v11.500M4.5 25l4.5-4.5 3.3 3.2 3-2.9 5.2 4.7" />
      <Sparkle x={28} y={5} r={2.8} color={props.color} />
    </Frame>
  );
}
