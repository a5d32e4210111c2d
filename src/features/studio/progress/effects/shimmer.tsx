/*
 * Moves a tilted, horizontally fading band from beyond the left edge of a card to beyond its right
 * edge.
 */
import { LinearGradient } from "expo-linear-gradient";
import { StyleSheet } from "react-native";
import Animated, { useAnimatedStyle } from "react-native-reanimated";
import { useLoop } from "./use-loop";

const LIGHT = ["rgba(255,255,255,0)", "rgba(255,255,255,0.28)", "rgba(255,255,255,0)"] as const;

/** A band of light that sweeps over a card of this `width`. The card needs `overflow-hidden`. */
export function Shimmer({ width, animate }: { width: number; animate: boolean }) {
  const sweep = useLoop(animate, { beats: 4 });
  // For a width of 250 the offset runs from -250 through 0 to 250. At rest the loop is 0, which
  // parks the band outside the card.
  const move = useAnimatedStyle(() => ({
    transform: [{ translateX: -width + 2 * sweep.get() * width }, { rotate: "12deg" }],
  }));
  return (
    <Animated.View pointerEvents="none" style={[styles.band, { width: 0.7 * width }, move]}>
      <LinearGradient colors={LIGHT} start={LEFT} end={RIGHT} style={StyleSheet.absoluteFill} />
    </Animated.View>
  );
}

const LEFT = { x: 0, y: 0.5 };
const RIGHT = { x: 1, y: 0.5 };
/**
 * The extra 60 above and below keep the ends of the rotated band out of sight.
 */
const styles = StyleSheet.create({ band: { position: "absolute", left: 0, top: -60, bottom: -60 } });
