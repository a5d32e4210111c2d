/*
 * Lets the user pinch a picture up to four times its size and drag it inside its frame. The
 * gesture callbacks write the scale and position to shared values, which the animated style reads,
 * so a finger's movement needs no React render. React hears of a gesture only at its end, when
 * `settle` turns the pan gesture on or off and tells the parent through `onZoomChange`. The limits
 * of movement come from the measured frame, so the picture stays centred until `onLayout` has run.
 */
import { useState } from "react";
import { View } from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import { clamp, isZoomed } from "@/media/pictures/image-zoom";
import { CachedProductImage } from "@/records/products/cached-product-image";
import type { PickerImage } from "./draft-images";

const PREVIEW_MAX_ZOOM = 4;
const FADE_MS = 180;

/**
 * Returns how far the zoomed picture may move from the centre before a gap appears at its edge. `size` is the width or
 * height of its frame.
 */
function getMaxTranslation(size: number, scale: number): number {
  "worklet";
  // The picture grows from its centre, so half of the added size lies beyond each edge: 300 wide
  // at scale 2 gives (2 - 1) * 300 / 2 = 150.
  return Math.max(0, ((scale - 1) * size) / 2);
}

type ZoomablePreviewImageProps = {
  image: PickerImage;
  onZoomChange?: (isZoomed: boolean) => void;
  onLoadingChange?: (isLoading: boolean) => void;
};

/** One page of the image preview. Two fingers zoom the picture; once it is zoomed, one finger moves it. */
export function ZoomablePreviewImage({ image, onZoomChange, onLoadingChange }: ZoomablePreviewImageProps) {
  const [zoomed, setZoomed] = useState(false);
  const scale = useSharedValue(1);
  const baseScale = useSharedValue(1);
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  // The position where the current drag began. A pan event reports its total translation since
  // then, so each update adds to this and not to the last position.
  const offset = useSharedValue({ x: 0, y: 0 });
  const size = useSharedValue({ width: 0, height: 0 });

  const updateZoomState = (next: boolean) => {
    setZoomed(next);
    onZoomChange?.(next);
  };
  const moveTo = (nextX: number, nextY: number) => {
    "worklet";
    const across = getMaxTranslation(size.get().width, scale.get());
    const down = getMaxTranslation(size.get().height, scale.get());
    x.set(clamp(nextX, -across, across));
    y.set(clamp(nextY, -down, down));
  };
  const settle = () => {
    "worklet";
    const next = isZoomed(scale.get());
    if (next) {
      moveTo(x.get(), y.get());
    } else {
      scale.set(withTiming(1));
      x.set(withTiming(0));
      y.set(withTiming(0));
    }
    // When the picture is zoomed out, the animations to 0 have only just started and `x` and `y`
    // still hold the old position, so the targets are stored instead.
    offset.set(next ? { x: x.get(), y: y.get() } : { x: 0, y: 0 });
    baseScale.set(next ? scale.get() : 1);
    // Gesture callbacks run on the UI thread, and React state can be set only from the RN thread.
    scheduleOnRN(updateZoomState, next);
  };

  const pinch = Gesture.Pinch()
    .onStart(() => {
      baseScale.set(scale.get());
    })
    .onUpdate((event) => {
      scale.set(clamp(baseScale.get() * event.scale, 1, PREVIEW_MAX_ZOOM));
      // Zooming out narrows the limits, so the position is clamped again: at 300 wide, an `x` of
      // 150 becomes 75 when the scale falls from 2 to 1.5.
      moveTo(offset.get().x, offset.get().y);
    })
    .onEnd(settle);
  const pan = Gesture.Pan()
    .enabled(zoomed)
    .onStart(() => {
      offset.set({ x: x.get(), y: y.get() });
    })
    .onUpdate((event) => {
      if (isZoomed(scale.get()))
        moveTo(offset.get().x + event.translationX, offset.get().y + event.translationY);
    })
    .onEnd(settle);

  const look = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }, { scale: scale.get() }],
  }));
  // Only a picture whose thumbnail and full image differ reports the start of loading. The end is
  // reported for each picture, also after an error.
  const hasOwnThumbnail = Boolean(
    image.thumbnailUri && image.fullUri && image.thumbnailUri !== image.fullUri,
  );
  const tellLoading = (isLoading: boolean) => () => onLoadingChange?.(isLoading);
  return (
    <GestureDetector gesture={Gesture.Simultaneous(pinch, pan)}>
      <View
        className="flex-1 overflow-hidden"
        onLayout={({ nativeEvent }) => {
          const { width, height } = nativeEvent.layout;
          size.set({ width, height });
        }}
      >
        <Animated.View style={[FILLS, look]}>
          <CachedProductImage
            uri={image.fullUri ?? image.uri}
            thumbnailUri={image.thumbnailUri ?? image.uri}
            contentFit="contain"
            transition={FADE_MS}
            style={FILLS}
            onLoadStart={hasOwnThumbnail ? tellLoading(true) : undefined}
            onLoad={tellLoading(false)}
            onError={tellLoading(false)}
          />
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

const FILLS = { width: "100%", height: "100%" } as const;
