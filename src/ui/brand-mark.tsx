import { type StyleProp, View, type ViewStyle } from "react-native";
import Svg, { G, Path } from "react-native-svg";
import { Text } from "./text";
import { useTheme } from "./theme/use-theme";

/** A shop's awning over the bowl of the letter "پ". */
const OUTLINES = [
  "M128 24H428C455 24 479 40 490 65L548 196C554 200 556 203 556 206C556 244.4 524.9 275.5 486.5 275.5C448.1 275.5 417 244.4 417 206C417 244.4 385.9 275.5 347.5 275.5C309.1 275.5 278 244.4 278 206C278 244.4 246.9 275.5 208.5 275.5C170.1 275.5 139 244.4 139 206C139 244.4 107.9 275.5 69.5 275.5C31.1 275.5 0 244.4 0 206C0 203 2 200 8 196L66 65C77 40 101 24 128 24Z",
  "M42 328C42 441.8 147.7 534 278 534C408.3 534 514 441.8 514 328C514 304.8 495.2 286 472 286C448.8 286 430 304.8 430 328C430 395.4 361.9 450 278 450C194.1 450 126 395.4 126 328C126 304.8 107.2 286 84 286C60.8 286 42 304.8 42 328Z",
];

type ParmelMarkProps = { size?: number; color?: string; accessibilityLabel?: string };

/** The logo without the brand name. Screen readers skip it unless it has a label. */
export function ParmelMark({ size = 24, color, accessibilityLabel }: ParmelMarkProps) {
  const { colors } = useTheme();
  return (
    <View
      accessible={accessibilityLabel !== undefined}
      accessibilityRole={accessibilityLabel ? "image" : undefined}
      accessibilityLabel={accessibilityLabel}
      aria-hidden={!accessibilityLabel}
      importantForAccessibility={accessibilityLabel ? "yes" : "no-hide-descendants"}
    >
      <Svg width={size} height={size} viewBox="0 0 640 640">
        <G fill={color ?? colors.foreground} transform="translate(41.9 52.5)">
          {OUTLINES.map((outline) => (
            <Path key={outline} d={outline} />
          ))}
        </G>
      </Svg>
    </View>
  );
}

type BrandLockupProps = { size?: number; color?: string; style?: StyleProp<ViewStyle> };

/** The logo above the brand name. */
export function BrandLockup({ size = 64, color, style }: BrandLockupProps) {
  const { colors } = useTheme();
  const ink = color ?? colors.foreground;
  const fontSize = Math.round(0.4 * size);
  return (
    <View style={[{ alignItems: "center", gap: Math.round(0.15 * size) }, style]}>
      <ParmelMark size={size} color={ink} />
      <Text className="text-center" style={{ color: ink, fontSize, lineHeight: Math.round(1.5 * fontSize) }}>
        پارمل
      </Text>
    </View>
  );
}
