import { useEffect } from "react";
import { Gesture } from "react-native-gesture-handler";
import { useAnimatedStyle, useSharedValue, withDecay, withTiming } from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import { haptic } from "@/ui/haptic";
import { MOTION_TIMING } from "@/ui/theme/motion";
import {
  clamp,
  DOUBLE_TAP_SCALE,
  dismisses,
  doubleTapOffset,
  isZoomed,
  type PinchStart,
  panLimits,
  pinch,
  type Size,
  TAP_DISTANCE,
} from "./image-zoom";

const MICRO = { duration: MOTION_TIMING.micro };

type ZoomGesturesOptions = {
  visible: boolean;
  window: Size;
  /** The size of the image before it is zoomed. */
  box: Size;
  onClose: () => void;
  onTap: () => void;
};

/**
 * Returns the gestures of the image viewer, and the styles that animate its image and backdrop. A pinch or double tap
 * zooms the image. Dragging moves a zoomed image; if the image is not zoomed, a swipe up or down closes the viewer.
 */
export function useZoomGestures({ visible, window, box, onClose, onTap }: ZoomGesturesOptions) {
  const { width, height } = window;
  const scale = useSharedValue(1);
  const translateX = useSharedValue(0);
  const translateY = useSharedValue(0);
  const dismissY = useSharedValue(0);
  const isPinching = useSharedValue(false);
  const start = useSharedValue<PinchStart>({ scale: 1, offset: { x: 0, y: 0 }, focal: { x: 0, y: 0 } });

  useEffect(() => {
    if (!visible) return;
    scale.set(1);
    translateX.set(0);
    translateY.set(0);
    dismissY.set(0);
  }, [visible, scale, translateX, translateY, dismissY]);

  const glideTo = (x: number, y: number) => {
    "worklet";
    translateX.set(withTiming(x, MICRO));
    translateY.set(withTiming(y, MICRO));
  };
  /**
   * Returns the animation after a drag: the image slides on or, if it was dragged beyond its limit, moves back to that
   * limit. (`withDecay` without velocity would leave the image beyond it.)
   */
  const release = (position: number, velocity: number, limit: number) => {
    "worklet";
    const allowed = clamp(position, -limit, limit);
    return allowed === position
      ? withDecay({ velocity, clamp: [-limit, limit] })
      : withTiming(allowed, MICRO);
  };
  const fromCentre = (x: number, y: number) => {
    "worklet";
    return { x: x - width / 2, y: y - height / 2 };
  };

  const pinchGesture = Gesture.Pinch()
    .onStart((event) => {
      isPinching.set(true);
      // Undo the swipe that the first finger may have started before the second one touched the screen.
      dismissY.set(withTiming(0, MICRO));
      start.set({
        scale: scale.get(),
        offset: { x: translateX.get(), y: translateY.get() },
        focal: fromCentre(event.focalX, event.focalY),
      });
    })
    .onUpdate((event) => {
      const next = pinch(start.get(), event.scale, fromCentre(event.focalX, event.focalY));
      scale.set(next.scale);
      translateX.set(next.offset.x);
      translateY.set(next.offset.y);
    })
    .onEnd(() => {
      isPinching.set(false);
      if (scale.get() < 1) {
        scale.set(withTiming(1, MICRO));
        glideTo(0, 0);
        return;
      }
      const limits = panLimits(box, window, scale.get());
      glideTo(clamp(translateX.get(), -limits.x, limits.x), clamp(translateY.get(), -limits.y, limits.y));
    });

  const panGesture = Gesture.Pan()
    .averageTouches(true)
    .onChange((event) => {
      if (isPinching.get()) return;
      if (isZoomed(scale.get())) {
        translateX.set(translateX.get() + event.changeX);
        translateY.set(translateY.get() + event.changeY);
      } else {
        dismissY.set(dismissY.get() + event.changeY);
      }
    })
    .onEnd((event) => {
      if (isPinching.get()) return;
      if (isZoomed(scale.get())) {
        const limits = panLimits(box, window, scale.get());
        translateX.set(release(translateX.get(), event.velocityX, limits.x));
        translateY.set(release(translateY.get(), event.velocityY, limits.y));
      } else if (dismisses(dismissY.get(), event.velocityY)) {
        scheduleOnRN(onClose);
      } else {
        dismissY.set(withTiming(0, MICRO));
      }
    });

  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .maxDistance(TAP_DISTANCE)
    .onEnd((event) => {
      if (isZoomed(scale.get())) {
        scale.set(withTiming(1, MICRO));
        glideTo(0, 0);
      } else {
        const limits = panLimits(box, window, DOUBLE_TAP_SCALE);
        const offset = doubleTapOffset(fromCentre(event.x, event.y), limits);
        scale.set(withTiming(DOUBLE_TAP_SCALE, MICRO));
        glideTo(offset.x, offset.y);
      }
      scheduleOnRN(haptic.selection);
    });
  const singleTap = Gesture.Tap()
    .maxDistance(TAP_DISTANCE)
    .onEnd(() => scheduleOnRN(onTap));

  const backdropLook = useAnimatedStyle(() => ({
    opacity: 1 - Math.min(Math.abs(dismissY.get()) / (height * 0.5), 0.8),
  }));
  const imageLook = useAnimatedStyle(() => ({
    transform: [
      { translateX: translateX.get() },
      { translateY: translateY.get() + dismissY.get() },
      {
        // The image's frame is `DOUBLE_TAP_SCALE` times as large as `box`, so divide by that factor.
        scale: (scale.get() * (1 - Math.min(Math.abs(dismissY.get()) / height, 0.3))) / DOUBLE_TAP_SCALE,
      },
    ],
  }));

  return {
    gestures: Gesture.Simultaneous(pinchGesture, panGesture, Gesture.Exclusive(doubleTap, singleTap)),
    backdropLook,
    imageLook,
  };
}
