/*
 * Draws three overlapping cards from the places in `FAN` and lets each sway around its place in a
 * loop. The order of `FAN` decides everything else: the index picks the photo, delays the entrance
 * and the loop, and makes the last card the front one, which is drawn above the others and alone
 * gets the sharpening photo, the shimmer and the inset.
 */
import { StyleSheet, View } from "react-native";
import Animated, { useAnimatedStyle } from "react-native-reanimated";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { EffectImage, FrostedImage } from "./effect-image";
import { dropsIn } from "./entrances";
import type { EffectProgress } from "./loading-effect";
import { Shimmer } from "./shimmer";
import { useLoop } from "./use-loop";
import { Veil } from "./veil";

/**
 * The width handed to the shimmer. It has to match the card's class `w-44`, so change both
 * together.
 */
const WIDTH = 176;

/** Resting positions of the cards: back left, back right, front. */
const FAN = [
  { rotate: -9, x: -58, y: 14 },
  { rotate: 8, x: 58, y: 10 },
  { rotate: 0, x: 0, y: 0 },
];

/**
 * The first three `images` are used, in the order of `FAN`; with fewer, the remaining cards show
 * only their veil.
 */
type CardStackEffectProps = EffectProgress & { images: readonly string[]; inset: string | null };

/** Loading effect: a fan of photos that gently opens and closes. The front photo gets sharper during the build. */
export function CardStackEffect({ images, inset, ...state }: CardStackEffectProps) {
  return (
    <View className="h-[264px] w-full items-center justify-center">
      {FAN.map((place, index) => (
        <StackCard
          key={place.rotate}
          index={index}
          photo={images[index]}
          inset={index === FAN.length - 1 ? inset : null}
          {...state}
        />
      ))}
    </View>
  );
}

type StackCardProps = EffectProgress & { index: number; photo?: string; inset: string | null };

function StackCard({ index, photo, inset, progress, animate }: StackCardProps) {
  const { isDark } = useTheme();
  // Each card starts one beat after the one before, so they do not move in step.
  const breathe = useLoop(animate, { beats: 4, delayBeats: index, pingPong: true });
  const { rotate, x, y } = FAN[index];
  // When `breathe` is 1, the back left card goes from x -58 to -62.64, from y 14 to 8 and from -9
  // to -11.25 degrees. The front card has x and rotation 0, so it only rises by 6.
  const move = useAnimatedStyle(() => ({
    transform: [
      { translateX: x * (1 + 0.08 * breathe.get()) },
      { translateY: y - 6 * breathe.get() },
      { rotate: `${rotate * (1 + 0.25 * breathe.get())}deg` },
    ],
  }));
  const isFront = index === FAN.length - 1;
  // The entrance and the loop both set a transform, so they need separate views: the outer one
  // drops in, the inner one sways.
  return (
    <Animated.View entering={dropsIn(index * MOTION_TIMING.micro)} className="absolute">
      <Animated.View
        className="h-56 w-44 overflow-hidden rounded-3xl border border-border bg-surface-secondary"
        style={move}
      >
        {photo ? (
          isFront ? (
            <FrostedImage uri={photo} progress={progress} />
          ) : (
            <EffectImage uri={photo} blurRadius={24} />
          )
        ) : null}
        <Veil opacity={isFront ? (isDark ? 0.35 : 0.25) : 0.5} />
        {isFront ? <Shimmer width={WIDTH} animate={animate} /> : null}
        {inset ? (
          <View className="absolute right-3 bottom-3 h-[52px] w-[52px] overflow-hidden rounded-[14px] bg-surface-secondary">
            <EffectImage uri={inset} />
            <View className="rounded-[14px] border-2 border-surface" style={StyleSheet.absoluteFill} />
          </View>
        ) : null}
      </Animated.View>
    </Animated.View>
  );
}
