/*
 * Draws a square card in which the product floats over a frosted scene picture, with two rings
 * spreading behind it and a band of light sweeping across. One ping-pong loop drives both the
 * product and the bar below it, so they stay in step, while each ring runs a loop of its own. A
 * missing scene or product picture is left out and the rest still renders.
 */
import { StyleSheet, View } from "react-native";
import Animated, { useAnimatedStyle } from "react-native-reanimated";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { EffectImage, FrostedImage } from "./effect-image";
import { fadesIn, zoomsIn } from "./entrances";
import type { EffectProgress } from "./loading-effect";
import { Shimmer } from "./shimmer";
import { useLoop } from "./use-loop";
import { Veil } from "./veil";

type SceneEffectProps = EffectProgress & { scene: string | null; product: string | null };

/** Loading effect: the product floats in front of the chosen scene or model. */
export function SceneEffect({ scene, product, progress, animate }: SceneEffectProps) {
  const float = useLoop(animate, { beats: 3, pingPong: true });
  const rise = useAnimatedStyle(() => ({ transform: [{ translateY: -8 * float.get() }] }));
  // The bar gets fainter and narrower as the product rises: opacity 0.35 at full width when the
  // loop is at 0, opacity 0.2 at 82% width when it is at 1.
  const shrink = useAnimatedStyle(() => ({
    opacity: 0.35 - 0.15 * float.get(),
    transform: [{ scaleX: 1 - 0.18 * float.get() }],
  }));
  return (
    <Animated.View
      entering={fadesIn}
      className="h-[250px] w-[250px] items-center justify-center self-center overflow-hidden rounded-3xl border border-border bg-surface-secondary"
    >
      {scene ? <FrostedImage uri={scene} progress={progress} /> : null}
      <Veil opacity={0.25} />
      <Ripple delayBeats={0} animate={animate} />
      <Ripple delayBeats={2} animate={animate} />
      <Animated.View
        className="absolute bottom-[55px] h-2.5 w-[83px] rounded-full bg-foreground"
        style={shrink}
      />
      <Animated.View entering={zoomsIn(MOTION_TIMING.entrance)}>
        <Animated.View className="h-[104px] w-[104px] overflow-hidden rounded-[22px] bg-surface" style={rise}>
          {product ? <EffectImage uri={product} /> : null}
          <View className="rounded-[22px] border-[3px] border-surface" style={StyleSheet.absoluteFill} />
        </Animated.View>
      </Animated.View>
      <Shimmer width={250} animate={animate} />
    </Animated.View>
  );
}

/** A ring that spreads from the product and fades out. */
function Ripple({ delayBeats, animate }: { delayBeats: number; animate: boolean }) {
  // The delay applies once, before the first run, so a ring delayed by 2 beats stays half of a
  // 4-beat run behind the other.
  const wave = useLoop(animate, { beats: 4, delayBeats });
  // The check for 0 hides the ring during its delay and at rest; without it a still ring at
  // opacity 0.7 would surround the product. At 0.5 the opacity is 0.35 and the scale 1.65.
  const spread = useAnimatedStyle(() => ({
    opacity: wave.get() === 0 ? 0 : 0.7 * (1 - wave.get()),
    transform: [{ scale: 1 + 1.3 * wave.get() }],
  }));
  return (
    <Animated.View
      className="absolute h-[104px] w-[104px] rounded-[28px] border-2 border-accent"
      style={spread}
    />
  );
}
