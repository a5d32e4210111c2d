import { clamp } from "@/media/pictures/image-zoom";
import {
  isSquareEnough,
  PRODUCT_IMAGE_MIN_HARD,
  PRODUCT_IMAGE_MIN_WARN,
} from "@/records/products/image-rules";

const FRAME_INSET = 40;
const MAX_ZOOM = 4;
const DOUBLE_TAP_ZOOM = 2;
const RUBBER_BAND = 0.55;
const MAX_OVERSHOOT = 0.999;
const ZOOM_RESISTANCE = 0.3;

export type Size = { width: number; height: number };

/** A square part of the source image, in whole pixels. */
export type CropRect = Size & { originX: number; originY: number };

/** Sizes and positions are in screen points. Scales are zoom factors: at 1, the photo's short side fills the frame. */
export type CropGeometry = {
  frame: number;
  centerX: number;
  centerY: number;
  baseWidth: number;
  baseHeight: number;
  maxScale: number;
  doubleTapScale: number;
};

/** Whether the photo is clearly not square, and large enough to be cropped. */
export function shouldOfferSquareCrop({ width, height }: Partial<Size>): boolean {
  if (!width || !height || Math.min(width, height) < PRODUCT_IMAGE_MIN_HARD) return false;
  return !isSquareEnough(width, height);
}

export function centeredSquareRect({ width, height }: Size): CropRect {
  const side = Math.min(width, height);
  return {
    originX: Math.round((width - side) / 2),
    originY: Math.round((height - side) / 2),
    width: side,
    height: side,
  };
}

export function cropGeometry(area: Size, source: Size): CropGeometry {
  const shortSide = Math.min(source.width, source.height);
  const frame = Math.max(0, Math.floor(Math.min(area.width, area.height) - FRAME_INSET));
  const ratio = shortSide > 0 ? frame / shortSide : 0;
  // The cropped part must keep enough pixels for a good product picture.
  const maxScale = Math.max(1, Math.min(MAX_ZOOM, shortSide / PRODUCT_IMAGE_MIN_WARN));
  return {
    frame,
    centerX: area.width / 2,
    centerY: area.height / 2,
    baseWidth: source.width * ratio,
    baseHeight: source.height * ratio,
    maxScale,
    doubleTapScale: Math.min(DOUBLE_TAP_ZOOM, maxScale),
  };
}

/** How far the photo can be moved from the centre before its edge enters the frame. */
export function limits({ baseWidth, baseHeight, frame }: CropGeometry, scale: number) {
  "worklet";
  const zoom = Math.max(scale, 1);
  return {
    x: Math.max(0, (baseWidth * zoom - frame) / 2),
    y: Math.max(0, (baseHeight * zoom - frame) / 2),
  };
}

/** Beyond `limit`, the photo follows the finger less and less. Returns the offset to show. */
export function rubberBand(offset: number, limit: number, dimension: number): number {
  "worklet";
  const past = Math.abs(offset) - limit;
  if (past <= 0 || dimension <= 0) return offset;
  const shown = (1 - 1 / ((past * RUBBER_BAND) / dimension + 1)) * dimension;
  return Math.sign(offset) * (limit + shown);
}

/** The inverse of `rubberBand`: converts the offset shown back to the original offset. */
export function unRubberBand(shown: number, limit: number, dimension: number): number {
  "worklet";
  const past = Math.abs(shown) - limit;
  if (past <= 0 || dimension <= 0) return shown;
  const overshoot = Math.min(past, MAX_OVERSHOOT * dimension);
  return Math.sign(shown) * (limit + overshoot / (RUBBER_BAND * (1 - overshoot / dimension)));
}

export function resistZoom(zoom: number, maxScale: number): number {
  "worklet";
  if (zoom > maxScale) return maxScale * (zoom / maxScale) ** ZOOM_RESISTANCE;
  return zoom < 1 ? zoom ** ZOOM_RESISTANCE : zoom;
}

/**
 * Returns the part of the photo inside the frame, or null if the photo or the frame has no size. If the photo is moved
 * or zoomed beyond its limits, returns the part that will be inside once the photo has sprung back.
 */
export function cropRectOf(
  geometry: CropGeometry,
  source: Size,
  view: { scale: number; x: number; y: number },
): CropRect | null {
  const { frame, maxScale } = geometry;
  const shortSide = Math.min(source.width, source.height);
  if (frame <= 0 || shortSide <= 0) return null;
  const scale = clamp(view.scale, 1, maxScale);
  const reach = limits(geometry, scale);
  const pointsPerPixel = (frame / shortSide) * scale;
  const side = Math.max(1, Math.min(shortSide, Math.round(shortSide / scale)));
  const originOf = (length: number, offset: number, limit: number) => {
    const start = length / 2 - (clamp(offset, -limit, limit) + frame / 2) / pointsPerPixel;
    return clamp(Math.round(start), 0, length - side);
  };
  return {
    originX: originOf(source.width, view.x, reach.x),
    originY: originOf(source.height, view.y, reach.y),
    width: side,
    height: side,
  };
}
