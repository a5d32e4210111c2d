/*
 * Turns pinch, pan and double tap into one zoom and one offset, measured from the centre of the
 * area. The three gestures run simultaneously and share these values, so flags tell pinch and pan
 * about each other: a pinch moves the photo alone while it lasts, and whichever of the two ends
 * last settles it. Values may go beyond their limits during a gesture, and settling springs them
 * back.
 */
import { useEffect } from "react";
import { Gesture } from "react-native-gesture-handler";
import {
  cancelAnimation,
  type SharedValue,
  useSharedValue,
  withDecay,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import { clamp, TAP_DISTANCE } from "@/media/pictures/image-zoom";
import { haptic } from "@/ui/haptic";
import { MOTION_TIMING } from "@/ui/theme/motion";
import { type CropGeometry, limits, resistZoom, rubberBand, unRubberBand } from "./geometry";

const SETTLE_SPRING = { mass: 1, stiffness: 340, damping: 37 };
const MOMENTUM_MIN_VELOCITY = 80;
const MOMENTUM_DECELERATION = 0.994;
/**
 * At zoom 1 the short side just fills the frame and has practically no room, so that axis must not
 * glide.
 */
const LEAST_GLIDE = 0.5;
const SETTLED = 0.0005;
const OVER_ZOOM = 1.02;
const ZOOMED_IN = 1.01;
const PAN_DISTANCE = 2;

/**
 * Worklets pass this to `scheduleOnRN` instead of calling it, so it runs on the React Native
 * thread.
 */
const tick = () => haptic.selection();

/** The photo's zoom and offset, and the gestures that change them frame by frame on the UI thread. */
export function useCropGestures(geometry: CropGeometry, photoKey: string, disabled: boolean) {
  const { frame, centerX, centerY, maxScale, doubleTapScale } = geometry;
  const scale = useSharedValue(1);
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  const grid = useSharedValue(0);
  const pinchActive = useSharedValue(false);
  const panActive = useSharedValue(false);
  const pastMaxZoom = useSharedValue(false);
  const pinchStart = useSharedValue({ scale: 1, x: 0, y: 0, focalX: 0, focalY: 0 });
  const panAnchor = useSharedValue({ x: 0, y: 0, translationX: 0, translationY: 0 });
  const panTranslation = useSharedValue({ x: 0, y: 0 });

  // Centres the photo and resets its zoom.
  // biome-ignore lint/correctness/useExhaustiveDependencies: must run again for a new photo or frame size
  useEffect(() => {
    // Offsets are in points of the old frame, so they mean nothing for another frame size, and a
    // spring still running must not carry over to a new photo.
    for (const value of [scale, x, y]) cancelAnimation(value);
    scale.set(1);
    x.set(0);
    y.set(0);
  }, [photoKey, frame, scale, x, y]);

  const stopAnimations = () => {
    "worklet";
    cancelAnimation(scale);
    cancelAnimation(x);
    cancelAnimation(y);
  };
  const showGrid = () => {
    "worklet";
    grid.set(withTiming(1, { duration: MOTION_TIMING.micro }));
  };
  /** Lets a pan continue from where the photo is shown, even if that is beyond its limits. */
  const anchorPan = () => {
    "worklet";
    // The shown offset has already been damped. With a limit of 30 and a frame of 300, a photo
    // shown at 45.64 is anchored at 60; damping 45.64 again would make it jump back.
    const reach = limits(geometry, scale.get());
    panAnchor.set({
      x: unRubberBand(x.get(), reach.x, frame),
      y: unRubberBand(y.get(), reach.y, frame),
      translationX: panTranslation.get().x,
      translationY: panTranslation.get().y,
    });
  };
  const settleAxis = (
    value: SharedValue<number>,
    limit: number,
    velocity: number,
    isZoomSettled: boolean,
  ) => {
    "worklet";
    // While the zoom is still springing, the axis springs too, so both arrive together. Otherwise
    // only an offset past its limit springs back, say from 45.64 to 30. Inside the limits a fast
    // release glides and a slow one stays put.
    if (!isZoomSettled || Math.abs(value.get()) > limit) {
      value.set(withSpring(clamp(value.get(), -limit, limit), { ...SETTLE_SPRING, velocity }));
    } else if (limit > LEAST_GLIDE && Math.abs(velocity) > MOMENTUM_MIN_VELOCITY) {
      value.set(
        withDecay({
          velocity,
          deceleration: MOMENTUM_DECELERATION,
          clamp: [-limit, limit],
          rubberBandEffect: true,
        }),
      );
    }
  };
  const settle = (velocityX = 0, velocityY = 0) => {
    "worklet";
    const target = clamp(scale.get(), 1, maxScale);
    const isZoomSettled = Math.abs(target - scale.get()) < SETTLED;
    if (!isZoomSettled) scale.set(withSpring(target, SETTLE_SPRING));
    // Uses the zoom the photo will end at. At 4.92 with a maximum of 4, the limits of 4.92 would
    // allow an offset that leaves a gap after the spring.
    const reach = limits(geometry, target);
    settleAxis(x, reach.x, velocityX, isZoomSettled);
    settleAxis(y, reach.y, velocityY, isZoomSettled);
    grid.set(withTiming(0, { duration: 2 * MOTION_TIMING.micro }));
  };

  const pinch = Gesture.Pinch()
    .enabled(!disabled)
    .onStart(({ focalX, focalY }) => {
      stopAnimations();
      pinchActive.set(true);
      pastMaxZoom.set(false);
      showGrid();
      pinchStart.set({
        scale: scale.get(),
        x: x.get(),
        y: y.get(),
        focalX: focalX - centerX,
        focalY: focalY - centerY,
      });
    })
    .onUpdate((event) => {
      const start = pinchStart.get();
      const raw = start.scale * event.scale;
      const next = resistZoom(raw, maxScale);
      scale.set(next);
      // The point of the photo that was under the fingers stays under them.
      x.set(event.focalX - centerX - (next * (start.focalX - start.x)) / start.scale);
      // With a start zoom of 1, offset 10 and fingers at 50, the fingers hold the point 40 from
      // the photo's centre. At zoom 2 that point is 80 away, so the offset becomes 50 - 80 = -30.
      y.set(event.focalY - centerY - (next * (start.focalY - start.y)) / start.scale);
      const isPast = maxScale > 1 && raw > OVER_ZOOM * maxScale;
      // Gives one tick on each crossing instead of one per frame. With a maximum of 4, the
      // crossing is at 4.08 of undamped zoom.
      if (isPast === pastMaxZoom.get()) return;
      pastMaxZoom.set(isPast);
      if (isPast) scheduleOnRN(tick);
    })
    .onEnd(() => {
      pinchActive.set(false);
      // With a finger still panning, only the zoom springs back, and the pan takes a new anchor
      // where the pinch left the photo.
      if (!panActive.get()) return settle();
      scale.set(withSpring(clamp(scale.get(), 1, maxScale), SETTLE_SPRING));
      anchorPan();
    })
    .onFinalize(() => {
      pinchActive.set(false);
    });

  const pan = Gesture.Pan()
    .enabled(!disabled)
    .averageTouches(true)
    .minDistance(PAN_DISTANCE)
    .onStart(() => {
      stopAnimations();
      panActive.set(true);
      // Must come before `anchorPan`, which would otherwise subtract the distance of the previous
      // pan.
      panTranslation.set({ x: 0, y: 0 });
      showGrid();
      anchorPan();
    })
    .onUpdate(({ translationX, translationY }) => {
      // Recorded during a pinch as well, so that the distance moved meanwhile can be subtracted
      // when the pan takes over again.
      panTranslation.set({ x: translationX, y: translationY });
      if (pinchActive.get()) return;
      const anchor = panAnchor.get();
      const reach = limits(geometry, scale.get());
      x.set(rubberBand(anchor.x + translationX - anchor.translationX, reach.x, frame));
      y.set(rubberBand(anchor.y + translationY - anchor.translationY, reach.y, frame));
    })
    .onEnd(({ velocityX, velocityY }) => {
      if (!pinchActive.get()) settle(velocityX, velocityY);
    })
    .onFinalize(() => {
      panActive.set(false);
    });

  const doubleTap = Gesture.Tap()
    .enabled(!disabled)
    .numberOfTaps(2)
    .maxDistance(TAP_DISTANCE)
    .onEnd((event) => {
      stopAnimations();
      // Any visible zoom goes back to 1. If the photo is too small to be enlarged,
      // `doubleTapScale` is 1 and the zoom stays at 1.
      const target = scale.get() > ZOOMED_IN || doubleTapScale <= 1 ? 1 : doubleTapScale;
      const ratio = target / scale.get();
      const reach = limits(geometry, target);
      // Brings the tapped point to the centre as far as the limits allow. A tap at 50 with offset
      // 0 and a ratio of 2 gives -100.
      const towards = (offset: number, tapped: number, limit: number) =>
        withSpring(clamp((offset - tapped) * ratio, -limit, limit), SETTLE_SPRING);
      scale.set(withSpring(target, SETTLE_SPRING));
      x.set(towards(x.get(), event.x - centerX, reach.x));
      y.set(towards(y.get(), event.y - centerY, reach.y));
      scheduleOnRN(tick);
    });

  return { gesture: Gesture.Simultaneous(pinch, pan, doubleTap), scale, x, y, grid };
}
