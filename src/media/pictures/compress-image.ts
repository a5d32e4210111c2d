import { ImageManipulator, type ImageRef, SaveFormat } from "expo-image-manipulator";
import { useSettingsStore } from "@/core/settings-store";

const PROFILES = {
  saver: { maxDimension: 1400, quality: 0.7 },
  standard: { maxDimension: 2400, quality: 0.85 },
};

/** On a long screenshot nothing could be read if it became narrower. */
const LEAST_SHORT_SIDE = 640;

type Picture = { uri: string; width?: number; height?: number; mimeType?: string };

/** Loads a picture with its long side within the limit, as far as its short side allows. */
export async function loadWithin(
  maxDimension: number,
  { uri, width = 0, height = 0 }: Picture,
): Promise<ImageRef> {
  const context = ImageManipulator.manipulate(uri);
  // A file tells no size.
  const size = width && height ? { width, height } : await context.renderAsync();
  const [short, long] = [size.width, size.height].sort((one, other) => one - other);
  const scale = Math.max(maxDimension / long, LEAST_SHORT_SIDE / short);
  if (scale < 1) context.resize({ width: Math.round(size.width * scale) });
  return context.renderAsync();
}

/** A cut-out would get a black ground as a JPEG. */
export async function saveImage(image: ImageRef, compress: number, isPng: boolean) {
  const format = isPng ? SaveFormat.PNG : SaveFormat.JPEG;
  const { uri, width, height } = await image.saveAsync({ compress, format });
  return { uri, width, height, mimeType: isPng ? "image/png" : "image/jpeg" };
}

/** Makes a photo small enough to send. What cannot be made smaller is sent as it is. */
export async function compressImage(picture: Picture): Promise<Picture & { mimeType: string }> {
  const { uri, mimeType } = picture;
  const { maxDimension, quality } = PROFILES[useSettingsStore.getState().dataSaver ? "saver" : "standard"];
  const isPng = mimeType?.toLowerCase().includes("png") ?? false;
  try {
    return await saveImage(await loadWithin(maxDimension, picture), quality, isPng);
  } catch {
    return { uri, width: picture.width, height: picture.height, mimeType: mimeType ?? "image/jpeg" };
  }
}
