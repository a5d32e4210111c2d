/*
 * Measures the space it gets, derives the crop geometry from it, and draws the photo under a mask
 * and a square frame. `useCropGestures` owns the zoom and offset as shared values; the animated
 * style reads them to place the photo, and `getCropRect` reads the same values to compute the
 * square. What the user sees and what is cut therefore come from one state.
 */
import { type Ref, useImperativeHandle, useMemo, useState } from "react";
import { StyleSheet, View } from "react-native";
import { GestureDetector } from "react-native-gesture-handler";
import Animated, { type SharedValue, useAnimatedStyle } from "react-native-reanimated";
import { CachedProductImage } from "@/records/products/cached-product-image";
import { type CropGeometry, type CropRect, cropGeometry, cropRectOf } from "./geometry";
import { useCropGestures } from "./use-crop-gestures";

/**
 * The parent asks for the square when it needs it; movements are not reported. The result is null
 * until the area has been measured.
 */
export type SquareImageCropperHandle = { getCropRect: () => CropRect | null };

type SquareImageCropperProps = {
  ref?: Ref<SquareImageCropperHandle>;
  uri: string;
  sourceWidth: number;
  sourceHeight: number;
  maskColor?: string;
  disabled?: boolean;
};

const WHITE = "#FFFFFF";

/** Lets the user move and zoom the photo behind a fixed square frame, until the frame shows the part to keep. */
export function SquareImageCropper({
  ref,
  uri,
  sourceWidth,
  sourceHeight,
  maskColor = "#000000",
  disabled = false,
}: SquareImageCropperProps) {
  // A zero area gives a frame of 0, so nothing is drawn until the first layout.
  const [area, setArea] = useState({ width: 0, height: 0 });
  // Keeps the same object between renders, since a new one would rebuild the geometry each time.
  const source = useMemo(() => ({ width: sourceWidth, height: sourceHeight }), [sourceWidth, sourceHeight]);
  const geometry = useMemo(() => cropGeometry(area, source), [area, source]);
  // A change of address or size counts as a new photo, for which the gesture hook resets zoom and
  // offset.
  const photoKey = `${uri} ${sourceWidth}×${sourceHeight}`;
  const { gesture, scale, x, y, grid } = useCropGestures(geometry, photoKey, disabled);

  // Without a dependency list the handle is renewed at each render, so it uses the latest
  // geometry.
  useImperativeHandle(ref, () => ({
    getCropRect: () => cropRectOf(geometry, source, { scale: scale.get(), x: x.get(), y: y.get() }),
  }));
  // The moves come before the scale, so they stay in screen points: an x of 30 shifts the photo by
  // 30 points at zoom 2 as well. `cropRectOf` and the pinch arithmetic count on this.
  const place = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }, { scale: scale.get() }],
  }));

  const { frame, baseWidth, baseHeight } = geometry;
  return (
    <View
      className="flex-1"
      onLayout={({ nativeEvent }) => {
        const { width, height } = nativeEvent.layout;
        // Setting an equal area would still be a new object and cause another render.
        if (width !== area.width || height !== area.height) setArea({ width, height });
      }}
    >
      {frame > 0 ? (
        <GestureDetector gesture={gesture}>
          <View
            accessible
            accessibilityLabel="کادر برش مربعی. عکس را بکشید یا با دو انگشت بزرگ کنید."
            className="flex-1 items-center justify-center overflow-hidden"
          >
            {/* With pointer events, a browser would start to drag the image itself. */}
            <Animated.View pointerEvents="none" style={[{ width: baseWidth, height: baseHeight }, place]}>
              <CachedProductImage uri={uri} />
            </Animated.View>
            <Mask geometry={geometry} area={area} color={maskColor} />
            <Frame side={frame} grid={grid} />
          </View>
        </GestureDetector>
      ) : null}
    </View>
  );
}

type MaskProps = { geometry: CropGeometry; area: { width: number; height: number }; color: string };

/** Four bands over everything that will be cut away. */
function Mask({ geometry: { frame }, area, color }: MaskProps) {
  // An area of 340 by 400 with a frame of 300 leaves 20 points at each side and 50 above and
  // below. The side bands are only as tall as the frame, because overlapping translucent bands
  // would look darker in the corners.
  const [side, end] = [(area.width - frame) / 2, (area.height - frame) / 2];
  const band = { position: "absolute", backgroundColor: color, opacity: 0.78 } as const;
  return (
    <View pointerEvents="none" style={StyleSheet.absoluteFill}>
      <View style={[band, { top: 0, left: 0, right: 0, height: end }]} />
      <View style={[band, { bottom: 0, left: 0, right: 0, height: end }]} />
      <View style={[band, { top: end, left: 0, width: side, height: frame }]} />
      <View style={[band, { top: end, right: 0, width: side, height: frame }]} />
    </View>
  );
}

const THIRDS = ["33.333%", "66.667%"] as const;

function Frame({ side, grid }: { side: number; grid: SharedValue<number> }) {
  const fade = useAnimatedStyle(() => ({ opacity: grid.get() }));
  // 73 is the alpha byte in hex, about 45 percent, so WHITE must remain a six-digit colour.
  const hairline = { position: "absolute", backgroundColor: `${WHITE}73` } as const;
  return (
    <View
      pointerEvents="none"
      style={{ position: "absolute", width: side, height: side, borderWidth: 1.5, borderColor: WHITE }}
    >
      <Animated.View style={[StyleSheet.absoluteFill, fade]}>
        {THIRDS.map((third) => (
          <View key={third} style={StyleSheet.absoluteFill}>
            <View style={[hairline, { left: third, top: 0, bottom: 0, width: StyleSheet.hairlineWidth }]} />
            <View style={[hairline, { top: third, left: 0, right: 0, height: StyleSheet.hairlineWidth }]} />
          </View>
        ))}
      </Animated.View>
    </View>
  );
}
