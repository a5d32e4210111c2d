/*
 * Draws a small model of the banner in its real proportions: a sharpening background under a veil,
 * three bars for the text, the product's square and a shimmer over it all. The sizes are worked
 * out in order, from the window to the frame and from the frame to the product and bars, so the
 * whole model scales together. Tall formats stack the text and the product, others put them side
 * by side.
 */
import { StyleSheet, useWindowDimensions, View } from "react-native";
import Animated, { useAnimatedStyle } from "react-native-reanimated";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { useTheme } from "@/ui/theme/use-theme";
import { EffectImage, FrostedImage } from "./effect-image";
import { comesFromLeft, fadesIn } from "./entrances";
import type { EffectProgress } from "./loading-effect";
import { Shimmer } from "./shimmer";
import { useLoop } from "./use-loop";
import { Veil } from "./veil";

const MAX_HEIGHT = 230;

/**
 * `background` and `product` may be null; the frame and the product's square keep their sizes
 * without them.
 */
type LayoutEffectProps = EffectProgress & {
  background: string | null;
  product: string | null;
  /** Width divided by height. */
  aspectRatio: number;
};

/** Loading effect for banners: bars next to the product grow like lines of text being typed. */
export function LayoutEffect({ background, product, aspectRatio, progress, animate }: LayoutEffectProps) {
  const { colors } = useTheme();
  const room = useWindowDimensions().width - 40;
  // The height is capped first and the width follows from it, which keeps the proportions. With
  // 350 of room, a ratio of 3 gives 350 by about 117, while a ratio of 1 is cut from 350 to 230 by
  // 230. The ratio must be above 0.
  const height = Math.min(room / aspectRatio, MAX_HEIGHT);
  const width = height * aspectRatio;
  const isTall = aspectRatio < 1;
  // The smaller limit wins, so the square fits both ways. At 230 by 230 the width decides: 0.42 ×
  // 230 = 96.6, not 161. At 350 by 117 the height decides, with about 82.
  const side = Math.min(height * (isTall ? 0.42 : 0.7), width * 0.42);
  const text = { color: colors.foreground, opacity: 0.5, animate };
  return (
    <Animated.View
      entering={fadesIn}
      className="self-center overflow-hidden rounded-[20px] border border-border bg-surface-secondary"
      style={{ width, height }}
    >
      {background ? <FrostedImage uri={background} progress={progress} /> : null}
      <Veil opacity={0.35} />
      <View className="flex-1 items-center gap-3 p-4" style={isTall ? styles.column : styles.row}>
        <View className="items-end gap-2" style={isTall ? styles.whole : styles.rest}>
          <TypedBar {...text} width="78%" height={Math.max(10, 0.09 * height)} delayBeats={0} />
          <TypedBar {...text} width="54%" height={Math.max(7, 0.055 * height)} delayBeats={1} />
          <TypedBar
            color={colors.accent}
            opacity={1}
            animate={animate}
            width="34%"
            height={Math.max(12, 0.1 * height)}
            delayBeats={2}
          />
        </View>
        <Animated.View
          entering={comesFromLeft(MOTION_TIMING.entrance)}
          className="overflow-hidden rounded-2xl"
          style={{ width: side, height: side }}
        >
          {product ? <EffectImage uri={product} /> : null}
          <View className="rounded-2xl border-[3px] border-surface" style={StyleSheet.absoluteFill} />
        </Animated.View>
      </View>
      <Shimmer width={width} animate={animate} />
    </Animated.View>
  );
}

/**
 * `row` is reversed to put the bars at the right and the product at the left. `rest` gives the
 * bars the room beside the product, `whole` the full width above it.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row-reverse" },
  column: { justifyContent: "center" },
  rest: { flex: 1 },
  whole: { width: "100%" },
});

/**
 * `width` is a share of the text block, not of the whole banner.
 */
type TypedBarProps = {
  width: `${number}%`;
  height: number;
  color: string;
  opacity: number;
  delayBeats: number;
  animate: boolean;
};

/** A bar in place of a line of text, which repeatedly grows from the right and shrinks back. */
function TypedBar({ width, height, color, opacity, delayBeats, animate }: TypedBarProps) {
  const draw = useLoop(animate, { beats: 3, delayBeats, pingPong: true });
  // Scales between a quarter and the full width, so the bar never vanishes; at 0.5 it is 62.5%
  // wide. The origin at the right holds that edge still, and a transform leaves the layout around
  // the bar alone.
  const grow = useAnimatedStyle(() => ({ transform: [{ scaleX: 0.25 + 0.75 * draw.get() }] }));
  return (
    <Animated.View
      className="rounded-full"
      style={[{ width, height, opacity, backgroundColor: color, transformOrigin: "right" }, grow]}
    />
  );
}
