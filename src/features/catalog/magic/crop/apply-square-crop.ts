/*
 * Cuts a photo to a square and saves the result under a new name. The wanted rectangle is first
 * forced inside the photo, then cropped, and a PNG stays a PNG while other types are saved as
 * JPEG.
 */
import { ImageManipulator } from "expo-image-manipulator";
import { saveImage } from "@/media/pictures/compress-image";
import type { ImageSelection } from "@/media/pictures/pick-image";
import { type CropRect, centeredSquareRect } from "./geometry";

const QUALITY = 0.92;

/** Crops the photo to `rect`, by default to a centred square. A photo of unknown size is returned unchanged. */
export async function applySquareCrop(
  selection: ImageSelection,
  rect?: CropRect | null,
): Promise<ImageSelection> {
  const { uri, width, height } = selection;
  if (!width || !height) return selection;
  const crop = squareWithin({ width, height }, rect ?? centeredSquareRect({ width, height }));
  const image = await ImageManipulator.manipulate(uri).crop(crop).renderAsync();
  const isPng = selection.mimeType === "image/png";
  const fileName = squareFileName(selection.fileName, isPng ? "png" : "jpg");
  return { ...(await saveImage(image, QUALITY, isPng)), fileName };
}

export function squareWithin({ width, height }: { width: number; height: number }, rect: CropRect): CropRect {
  // The side is the shortest of the four lengths, but at least 1. In a 400 by 300 photo, a 200 by
  // 200 rectangle starting at x 350 keeps its side, and its origin moves back to 200.
  const side = Math.max(1, Math.min(rect.width, rect.height, width, height));
  const within = (origin: number, length: number) => Math.min(Math.max(0, Math.round(origin)), length - side);
  return {
    originX: within(rect.originX, width),
    originY: within(rect.originY, height),
    width: side,
    height: side,
  };
}

/**
 * "cat.jpeg" becomes "cat-square.jpg", and ".png", which has nothing before its extension, becomes
 * "product-square.png".
 */
export const squareFileName = (fileName: string, extension: "jpg" | "png") =>
  `${fileName.replace(/\.[^.]+$/, "") || "product"}-square.${extension}`;
