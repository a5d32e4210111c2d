import { ImageManipulator, type ImageRef, SaveFormat } from "expo-image-manipulator";
import { useSettingsStore } from "@/core/settings-store";

const PROFILES = {
  saver: { maxDimension: 1400, quality: 0.7 },
  standard: { maxDimension: 2400, quality: 0.85 },
};

/** The short side is never scaled below this many pixels, because a long screenshot would become unreadable. */
const LEAST_SHORT_SIDE = 640;

type Picture = { uri: string; width?: number; height?: number; mimeType?: string };

/** Loads a picture, scaled down so that its long side fits `maxDimension`, or as far as `LEAST_SHORT_SIDE` allows. */
export async function loadWithin(
  maxDimension: number,
  { uri, width = 0, height = 0 }: Picture,
): Promise<ImageRef> {
  const context = ImageManipulator.manipulate(uri);
  // The dimensions of a picture that was picked as a file are unknown until it is loaded.
  const size = width && height ? { width, height } : await context.renderAsync();
  const [short, long] = [size.width, size.height].sort((one, other) => one - other);
  const scale = Math.max(maxDimension / long, LEAST_SHORT_SIDE / short);
  if (scale < 1) context.resize({ width: Math.round(size.width * scale) });
  return context.renderAsync();
}

/** Saves as PNG or JPEG. Set `isPng` if the picture was a PNG, because transparent parts turn black in a JPEG. */
export async function saveImage(image: ImageRef, compress: number, isPng: boolean) {
  const format = isPng ? SaveFormat.PNG : SaveFormat.JPEG;
  const { uri, width, height } = await image.saveAsync({ compress, format });
  return { uri, width, height, mimeType: isPng ? "image/png" : "image/jpeg" };
}

/** Scales down and compresses a photo before it is uploaded. If that fails, returns the original. */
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
