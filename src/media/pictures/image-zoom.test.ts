/*
 * Checks the pure geometry behind the zoom gestures with plain numbers: fitting, pan limits,
 * pinching, double tap and closing. No gesture or view is involved.
 */
import { dismisses, doubleTapOffset, fitBox, panLimits, pinch } from "./image-zoom";

const WINDOW = { width: 400, height: 800 };

test.each([
  [2, { width: 400, height: 200 }, { x: 300, y: 0 }],
  [0.25, { width: 200, height: 800 }, { x: 50, y: 600 }],
])("an image of the ratio %p fits the window and moves only where it is larger", (ratio, box, limits) => {
  expect(fitBox(WINDOW, ratio)).toEqual(box);
  // For the first row, x is (400 * 2.5 - 400) / 2 = 300; the height of 500 is below 800, so y is
  // 0.
  expect(panLimits(box, WINDOW, 2.5)).toEqual(limits);
});

// From scale 2, the factors 0.1 and 10 would give 0.2 and 20, so they test the limits 0.7 and 5.
test.each([0.1, 0.9, 1.7, 10])("a pinch by %p keeps the image under the fingers", (factor) => {
  const start = { scale: 2, offset: { x: 30, y: -40 }, focal: { x: 50, y: 60 } };
  const fingers = { x: -20, y: 90 };
  const { scale, offset } = pinch(start, factor, fingers);
  const imagePoint = (focal: number, at: number, size: number) => (focal - at) / size;
  expect(imagePoint(fingers.x, offset.x, scale)).toBeCloseTo(imagePoint(50, 30, 2));
  expect(imagePoint(fingers.y, offset.y, scale)).toBeCloseTo(imagePoint(60, -40, 2));
  expect(scale).toBeGreaterThanOrEqual(0.7);
  expect(scale).toBeLessThanOrEqual(5);
});

test("a double tap near the edge stops at the limits", () => {
  // x would be -100 * 1.5 = -150 and stops at -120; y is 10 * 1.5 = 15.
  expect(doubleTapOffset({ x: 100, y: -10 }, { x: 120, y: 200 })).toEqual({ x: -120, y: 15 });
});

test.each([
  [100, 0, false],
  [-130, 0, true],
  [10, -950, true],
])("a drag of %p released at the speed %p closes: %p", (distance, velocity, closes) => {
  expect(dismisses(distance, velocity)).toBe(closes);
});
