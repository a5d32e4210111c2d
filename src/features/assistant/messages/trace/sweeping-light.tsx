import MaskedView from "@react-native-masked-view/masked-view";
import { LinearGradient } from "expo-linear-gradient";
import { useEffect, useState } from "react";
import { type StyleProp, StyleSheet, type TextStyle, View } from "react-native";
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from "react-native-reanimated";
import { Text } from "@/ui/text";
import { MOTION_TIMING } from "@/ui/theme/motion";

export type SweepingLightProps = {
  children: string;
  highlight: string;
  numberOfLines?: number;
  style?: StyleProp<TextStyle>;
};

const LIGHT_WIDTH = 72;
const SWEEP_MS = 3 * MOTION_TIMING.ambient;

/** Moves a light over the letters of the text underneath, which must have the same content and style. */
export function SweepingLight({ children, highlight, numberOfLines, style }: SweepingLightProps) {
  const [width, setWidth] = useState(0);
  const left = useSharedValue(0);
  useEffect(() => {
    if (width === 0) return;
    left.set(width);
    left.set(
      withRepeat(
        withTiming(-LIGHT_WIDTH, { duration: SWEEP_MS, easing: Easing.inOut(Easing.ease) }),
        -1,
        false,
      ),
    );
    return () => cancelAnimation(left);
  }, [width, left]);
  const place = useAnimatedStyle(() => ({ transform: [{ translateX: left.get() }] }));
  const words = (
    <Text numberOfLines={numberOfLines} style={style}>
      {children}
    </Text>
  );
  return (
    <View
      aria-hidden
      pointerEvents="none"
      style={StyleSheet.absoluteFill}
      onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
    >
      <MaskedView style={StyleSheet.absoluteFill} maskElement={words}>
        <Animated.View style={[LIGHT, place]}>
          <LinearGradient
            colors={["transparent", highlight, "transparent"]}
            start={{ x: 0, y: 0 }}
            end={{ x: 1, y: 0 }}
            style={StyleSheet.absoluteFill}
          />
        </Animated.View>
      </MaskedView>
    </View>
  );
}

const LIGHT = { width: LIGHT_WIDTH, height: "100%" } as const;
