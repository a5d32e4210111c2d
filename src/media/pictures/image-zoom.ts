export const MAX_SCALE = 5;
const MIN_PINCH_SCALE = 0.7;
export const DOUBLE_TAP_SCALE = 2.5;
export const DISMISS_DISTANCE = 120;
export const DISMISS_VELOCITY = 900;
/** How far a finger may move during a tap, in points. Limited so that two quick swipes are not a double tap. */
export const TAP_DISTANCE = 45;

const ZOOM_THRESHOLD = 1.01;

export type Size = { width: number; height: number };
export type Point = { x: number; y: number };

// The functions marked "worklet" run on the UI thread, up to once per frame.

export function clamp(value: number, min: number, max: number): number {
  "worklet";
  return Math.min(Math.max(value, min), max);
}

export function isZoomed(scale: number): boolean {
  "worklet";
  return scale > ZOOM_THRESHOLD;
}

/** The largest box of this ratio that fits the window. */
export function fitBox(window: Size, ratio: number): Size {
  const width = Math.min(window.width, window.height * ratio);
  return { width, height: width / ratio };
}

/** How far the image may be moved from the centre at this scale. */
export function panLimits(box: Size, window: Size, scale: number): Point {
  "worklet";
  return {
    x: Math.max(0, (box.width * scale - window.width) / 2),
    y: Math.max(0, (box.height * scale - window.height) / 2),
  };
}

export type PinchStart = { scale: number; offset: Point; focal: Point };

/**
 * Returns the scale during a pinch, and the offset that keeps the same point of the image between the fingers. Focal
 * points are relative to the centre of the screen.
 */
export function pinch(start: PinchStart, factor: number, focal: Point): { scale: number; offset: Point } {
  "worklet";
  const scale = clamp(start.scale * factor, MIN_PINCH_SCALE, MAX_SCALE);
  const growth = scale / start.scale;
  return {
    scale,
    offset: {
      x: focal.x - growth * (start.focal.x - start.offset.x),
      y: focal.y - growth * (start.focal.y - start.offset.y),
    },
  };
}

/** Returns the offset that keeps the tapped point under the finger after a double tap, as far as `limits` allows. */
export function doubleTapOffset(tap: Point, limits: Point): Point {
  "worklet";
  return {
    x: clamp(-tap.x * (DOUBLE_TAP_SCALE - 1), -limits.x, limits.x),
    y: clamp(-tap.y * (DOUBLE_TAP_SCALE - 1), -limits.y, limits.y),
  };
}

export function dismisses(distance: number, velocity: number): boolean {
  "worklet";
  return Math.abs(distance) > DISMISS_DISTANCE || Math.abs(velocity) > DISMISS_VELOCITY;
}
