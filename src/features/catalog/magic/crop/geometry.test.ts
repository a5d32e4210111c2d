/*
 * Checks the crop arithmetic with worked numbers, without rendering anything. Photo sizes and
 * views go through `cropGeometry` and `cropRectOf` as they do in the cropper, and the expected
 * squares are in source pixels. The rubber band, zoom resistance and file name rules are checked
 * on their own.
 */
import { squareFileName, squareWithin } from "./apply-square-crop";
import {
  centeredSquareRect,
  cropGeometry,
  cropRectOf,
  resistZoom,
  rubberBand,
  shouldOfferSquareCrop,
  unRubberBand,
} from "./geometry";

const size = (width: number, height: number) => ({ width, height });
const square = (originX: number, originY: number, side: number) => ({
  originX,
  originY,
  ...size(side, side),
});

// 400 by 250 is far from square but refused for its short side, and a photo without a height is
// refused outright.
test.each([
  [size(1200, 1000), true],
  [size(1040, 1000), false],
  [size(400, 250), false],
  [size(300, 500), true],
  [{ width: 900 }, false],
])("a photo of %j is offered a crop: %s", (photo, offered) => {
  expect(shouldOfferSquareCrop(photo)).toBe(offered);
});

// The 340 by 400 area gives a frame of 300 points. A 1200 by 1000 photo is then 360 points wide
// and can move 30 either way, so -80 counts as -30 and the square starts at pixel 200.
test.each([
  [size(1200, 1000), { scale: 1, x: 0, y: 0 }, square(100, 0, 1000)],
  [size(1200, 1000), { scale: 1, x: 30, y: 0 }, square(0, 0, 1000)],
  [size(1200, 1000), { scale: 1, x: -80, y: 0 }, square(200, 0, 1000)],
  [size(3000, 2400), { scale: 2, x: 0, y: 0 }, square(900, 600, 1200)],
  [size(3000, 2400), { scale: 5, x: 0, y: 0 }, square(1200, 900, 600)],
  [size(500, 400), { scale: 2, x: 0, y: 0 }, square(50, 0, 400)],
])("the frame over %j at %j holds %j", (photo, view, rect) => {
  expect(cropRectOf(cropGeometry(size(340, 400), photo), photo, view)).toEqual(rect);
});

test("without room there is no crop, and the middle is taken", () => {
  expect(
    cropRectOf(cropGeometry(size(30, 400), size(9, 9)), size(9, 9), { scale: 1, x: 0, y: 0 }),
  ).toBeNull();
  expect(centeredSquareRect(size(1001, 1000))).toEqual(square(1, 0, 1000));
  expect(squareWithin(size(1001, 800), square(500, 20, 900))).toEqual(square(201, 0, 800));
});

test("a photo past its edge follows the finger less and less, and the way back is exact", () => {
  // 30 points past the limit show as (1 - 1 / (30 * 0.55 / 300 + 1)) * 300, about 15.64.
  expect(rubberBand(60, 30, 300)).toBeCloseTo(45.64, 1);
  expect(rubberBand(-1000, 30, 300)).toBeCloseTo(-222, 0);
  for (const offset of [-400, -31, 0, 12, 60, 900]) {
    expect(unRubberBand(rubberBand(offset, 30, 300), 30, 300)).toBeCloseTo(offset, 6);
  }
  expect([8, 0.5, 3].map((zoom) => resistZoom(zoom, 4))).toEqual([
    expect.closeTo(4.92, 2),
    expect.closeTo(0.81, 2),
    3,
  ]);
});

test.each([
  ["IMG_20.heic", "IMG_20-square.jpg"],
  [".jpg", "product-square.jpg"],
  ["a.b.c", "a.b-square.jpg"],
  ["photo.", "photo.-square.jpg"],
])("%s becomes %s", (picked, cropped) => {
  expect(squareFileName(picked, "jpg")).toBe(cropped);
});
