/*
 * Draws a swaying story card: a frosted background under a dark gradient, progress segments at the
 * top, floating products in the middle and placeholder bars below. The looping values come from
 * `animate`, while `progress` sharpens nothing by itself here but is handed to the background and
 * split over the segments. Each product has its own loop on top of the sway of the card.
 */
import { LinearGradient } from "expo-linear-gradient";
import { StyleSheet, View } from "react-native";
import Animated, { useAnimatedStyle } from "react-native-reanimated";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { EffectImage, FrostedImage } from "./effect-image";
import { fadesIn, zoomsIn } from "./entrances";
import type { EffectProgress } from "./loading-effect";
import { Shimmer } from "./shimmer";
import { useLoop, useProgressValue } from "./use-loop";

const SHADE = ["rgba(0,0,0,0.35)", "rgba(0,0,0,0)", "rgba(0,0,0,0.55)"] as const;
const TRACK = "rgba(255,255,255,0.3)";
const INK = "rgba(255,255,255,0.92)";
const SEGMENTS = [0, 1, 2];

type StoryEffectProps = EffectProgress & { background: string | null; products: readonly string[] };

/** Loading effect for stories: the design, up to two products, and bars in place of the text. */
export function StoryEffect({ background, products, progress, animate }: StoryEffectProps) {
  const sway = useLoop(animate, { beats: 5, pingPong: true });
  // The card swings from -2 to 2 degrees while it rises by 4. At rest the loop is 0, so a still
  // card keeps its tilt of -2 degrees.
  const move = useAnimatedStyle(() => ({
    transform: [{ rotate: `${-2 + 4 * sway.get()}deg` }, { translateY: -4 * sway.get() }],
  }));
  // Duplicates go first, because the URI is the React key below and a repeated one would clash.
  // For example, a, a, b, c becomes a, b.
  const shown = [...new Set(products)].slice(0, 2);
  // Each segment covers a third of the progress, clamped to 0 to 1. At 0.5 the product with 3 is
  // 1.5, so the segments are filled by 1, 0.5 and 0.
  return (
    <View className="h-[344px] w-full items-center justify-center">
      <Animated.View entering={fadesIn}>
        <Animated.View
          className="h-80 w-[180px] overflow-hidden rounded-[26px] border border-border bg-surface-secondary"
          style={move}
        >
          {background ? <FrostedImage uri={background} progress={progress} /> : null}
          <LinearGradient colors={SHADE} style={StyleSheet.absoluteFill} />
          <View className="flex-row gap-1 px-2.5 pt-2.5">
            {SEGMENTS.map((index) => (
              <Segment key={index} filled={Math.min(1, Math.max(0, progress * SEGMENTS.length - index))} />
            ))}
          </View>
          <View className="flex-1 flex-row items-center justify-center">
            {shown.map((uri, index) => (
              <FloatingProduct key={uri} uri={uri} index={index} count={shown.length} animate={animate} />
            ))}
          </View>
          <Lines />
          <Shimmer width={180} animate={animate} />
        </Animated.View>
      </Animated.View>
    </View>
  );
}

function Segment({ filled }: { filled: number }) {
  // Starts at the first `filled` it gets, so a segment mounted halfway does not grow from empty;
  // later changes are animated.
  const fill = useProgressValue(filled);
  const grow = useAnimatedStyle(() => ({ transform: [{ scaleX: fill.get() }] }));
  return (
    <View className="h-[3px] flex-1 overflow-hidden rounded-sm" style={{ backgroundColor: TRACK }}>
      <Animated.View
        className="h-full w-full"
        style={[{ backgroundColor: INK, transformOrigin: "left" }, grow]}
      />
    </View>
  );
}

type FloatingProductProps = { uri: string; index: number; count: number; animate: boolean };

function FloatingProduct({ uri, index, count, animate }: FloatingProductProps) {
  // The second product starts one beat after the first, so the two don't bob in unison.
  const float = useLoop(animate, { beats: 3, delayBeats: index, pingPong: true });
  // A single product stands straight; two lean in opposite directions, by 6 and -6 degrees.
  const tilt = count === 1 ? 0 : index === 0 ? 6 : -6;
  const move = useAnimatedStyle(() => ({
    transform: [{ translateY: -6 * float.get() }, { rotate: `${tilt}deg` }],
  }));
  // The entrance zoom sits on the outer view and the float on the inner one, so the two animations
  // don't compete for the same transform. The negative margin makes the second product overlap the
  // first by 18.
  return (
    <Animated.View
      entering={zoomsIn(MOTION_TIMING.entrance + index * MOTION_TIMING.micro)}
      className={index > 0 ? "-ml-[18px]" : undefined}
    >
      <Animated.View className="h-[84px] w-[84px] overflow-hidden rounded-[18px] bg-surface" style={move}>
        <EffectImage uri={uri} />
        <View className="rounded-[18px] border-[3px] border-surface" style={StyleSheet.absoluteFill} />
      </Animated.View>
    </Animated.View>
  );
}

/** Bars in place of the story's text and button. */
const Lines = () => (
  <View className="items-end gap-[7px] px-3.5 pb-4">
    <View className="h-3 w-[82%] rounded-full" style={{ backgroundColor: INK }} />
    <View className="h-2 w-3/5 rounded-full opacity-55" style={{ backgroundColor: INK }} />
    <View className="h-2 w-[44%] rounded-full opacity-55" style={{ backgroundColor: INK }} />
    <View className="mt-1.5 h-5 w-[72px] rounded-full bg-accent" />
  </View>
);
