/*
 * Stacks the layers of a scan inside a clipped square: the new background, the picture fitted on
 * it, a slightly blurred copy that covers both, and the scan line. One looping value, `scan`,
 * drives the three moving parts, so the cover's edge and the line stay together. As the cover
 * slides down, the layers below it come into view from the top; on the way back they are hidden
 * again.
 */
import { LinearGradient } from "expo-linear-gradient";
import { StyleSheet, View } from "react-native";
import Animated, { useAnimatedStyle } from "react-native-reanimated";
import Svg, { Path } from "react-native-svg";
import { useTheme } from "@/ui/theme/use-theme";
import { EffectImage } from "./effect-image";
import { fadesIn } from "./entrances";
import type { EffectProgress } from "./loading-effect";
import { useLoop } from "./use-loop";

/**
 * Must match the square's class `h-60 w-60` and equal eight times `CELL`, or the scan would stop
 * short of the edge and the checkerboard would not fill the square.
 */
const SIZE = 240;
const CELL = 30;
const LINE = 24;

/**
 * Without an `image`, the line and the plain cover still move over the background.
 */
type ScanEffectProps = EffectProgress & { image: string | null; background: "transparent" | "white" };

/** Loading effect for background removal: a line scans the photo and reveals the product on its new background. */
export function ScanEffect({ image, background, animate }: ScanEffectProps) {
  const { colors } = useTheme();
  const scan = useLoop(animate, { beats: 5, pingPong: true });
  // The clipping view moves down and the photo inside it up by the same distance, so that only the edge seems to move.
  const windowMove = useAnimatedStyle(() => ({ transform: [{ translateY: scan.get() * SIZE }] }));
  // Exactly the opposite of the cover's shift. At 0.25 the cover moves down by 60 and the photo in
  // it up by 60, so the photo stays in place.
  const pictureMove = useAnimatedStyle(() => ({ transform: [{ translateY: -scan.get() * SIZE }] }));
  // Half the line's height is taken off to centre it on the cover's edge: at 0.25 its top is at 60
  // - 12 = 48 and its middle at 60.
  const lineMove = useAnimatedStyle(() => ({ transform: [{ translateY: scan.get() * SIZE - LINE / 2 }] }));
  // The outer box is larger than the square, and the corner marks are placed in it, outside the
  // clipped part.
  return (
    <View className="h-[264px] w-[264px] items-center justify-center self-center">
      <Animated.View
        entering={fadesIn}
        className="h-60 w-60 overflow-hidden rounded-[20px] border border-border"
      >
        {background === "white" ? (
          <View className="bg-white" style={StyleSheet.absoluteFill} />
        ) : (
          <Checkerboard />
        )}
        {image ? (
          <View style={styles.result}>
            <EffectImage uri={image} contentFit="contain" />
          </View>
        ) : null}
        <Animated.View className="overflow-hidden bg-surface" style={[StyleSheet.absoluteFill, windowMove]}>
          {image ? (
            <Animated.View style={[StyleSheet.absoluteFill, pictureMove]}>
              <EffectImage uri={image} blurRadius={2} />
            </Animated.View>
          ) : null}
        </Animated.View>
        <Animated.View pointerEvents="none" style={[styles.line, lineMove]}>
          <LinearGradient
            colors={["transparent", colors.accentSoft, "transparent"]}
            style={StyleSheet.absoluteFill}
          />
          <View className="h-0.5 bg-accent" />
        </Animated.View>
      </Animated.View>
      {CORNERS.map((corner) => (
        <View key={corner} className="absolute h-[26px] w-[26px] border-accent" style={styles[corner]} />
      ))}
    </View>
  );
}

/**
 * Each name is also a key of `styles`, where its position and borders are found, so rename them in
 * both places.
 */
const CORNERS = ["topRight", "topLeft", "bottomRight", "bottomLeft"] as const;

/**
 * `result` leaves 20 free on each side, so the background shows around the fitted picture.
 */
const styles = StyleSheet.create({
  result: { position: "absolute", top: 20, right: 20, bottom: 20, left: 20 },
  line: { position: "absolute", top: 0, left: 0, right: 0, height: LINE, justifyContent: "center" },
  topRight: { top: 0, right: 0, borderTopWidth: 3, borderRightWidth: 3, borderTopRightRadius: 12 },
  topLeft: { top: 0, left: 0, borderTopWidth: 3, borderLeftWidth: 3, borderTopLeftRadius: 12 },
  bottomRight: {
    bottom: 0,
    right: 0,
    borderBottomWidth: 3,
    borderRightWidth: 3,
    borderBottomRightRadius: 12,
  },
  bottomLeft: { bottom: 0, left: 0, borderBottomWidth: 3, borderLeftWidth: 3, borderBottomLeftRadius: 12 },
});

/** The usual pattern for a transparent background. */
function Checkerboard() {
  const { colors } = useTheme();
  // Half of the cells are simply the fill behind the path; only the others are drawn, all as one
  // shape.
  return (
    <Svg width={SIZE} height={SIZE} style={[StyleSheet.absoluteFill, { backgroundColor: colors.surface2 }]}>
      <Path d={ODD_CELLS} fill={colors.surface3} />
    </Svg>
  );
}

/**
 * Worked out once, when the module loads. Index 9 is row 1, column 1, an even sum, and is skipped;
 * index 10 is row 1, column 2 and becomes `M60 30h30v30h-30z`. The row shifts the pattern, so
 * neighbouring cells differ in both directions.
 */
const ODD_CELLS = Array.from({ length: 64 }, (_, index) => ({
  row: Math.floor(index / 8),
  column: index % 8,
}))
  .filter(({ row, column }) => (row + column) % 2 === 1)
  .map(({ row, column }) => `M${column * CELL} ${row * CELL}h${CELL}v${CELL}h-${CELL}z`)
  .join("");
