/*
 * Draws a series of numbers as an SVG line with an optional caption below it. `sparklinePoints`
 * scales the numbers to the given size, and its null result leaves out the whole component,
 * caption included.
 */
import { View } from "react-native";
import Svg, { Polyline } from "react-native-svg";
import { Text } from "@/ui/text";
import { sparklinePoints } from "./sparkline-points";

export const SPARKLINE_WIDTH = 96;
export const SPARKLINE_HEIGHT = 36;

type SparklineProps = {
  data: readonly number[] | undefined;
  color: string;
  caption?: string;
  captionColor?: string;
  width?: number;
  height?: number;
};

/** A small line chart of a figure. Renders nothing if there is no change to show. */
export function Sparkline({
  data,
  color,
  caption,
  captionColor,
  width = SPARKLINE_WIDTH,
  height = SPARKLINE_HEIGHT,
}: SparklineProps) {
  // The points and the `Svg` must share one size for the line to fit: [1, 3] at 96 by 36 gives
  // "0.0,34.0 96.0,2.0", with y growing downwards.
  const points = sparklinePoints(data, width, height);
  if (!points) return null;
  return (
    <View className="items-center gap-1">
      <Svg width={width} height={height}>
        <Polyline
          points={points}
          fill="none"
          stroke={color}
          strokeWidth={2}
          strokeLinejoin="round"
          strokeLinecap="round"
        />
      </Svg>
      {caption ? (
        <Text numberOfLines={1} className="font-num text-center text-[12px]" style={{ color: captionColor }}>
          {caption}
        </Text>
      ) : null}
    </View>
  );
}
