import { type StyleProp, type TextStyle, View, type ViewStyle } from "react-native";
import { Text } from "@/ui/text";
import { useReducedMotion } from "@/ui/theme/use-reduced-motion";
import { SweepingLight } from "./sweeping-light";

type ShimmerTextProps = {
  children: string;
  color: string;
  /** Colour of the light that moves over the text while `active` is true. */
  highlight: string;
  active?: boolean;
  numberOfLines?: number;
  style?: StyleProp<TextStyle>;
  containerStyle?: StyleProp<ViewStyle>;
};

export function ShimmerText({
  children,
  color,
  highlight,
  active = true,
  numberOfLines,
  style,
  containerStyle,
}: ShimmerTextProps) {
  const isStill = useReducedMotion() || !active;
  return (
    <View style={containerStyle}>
      <Text numberOfLines={numberOfLines} style={[style, { color }]}>
        {children}
      </Text>
      {isStill ? null : (
        <SweepingLight highlight={highlight} numberOfLines={numberOfLines} style={style}>
          {children}
        </SweepingLight>
      )}
    </View>
  );
}
