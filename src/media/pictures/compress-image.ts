import { ImageManipulator, SaveFormat } from "expo-image-manipulator";
import { useSettingsStore } from "@/core/settings-store";

const PROFILES = {
  saver: { maxDimension: 1400, quality: 0.7 },
  standard: { maxDimension: 2400, quality: 0.85 },
};

type Picture = { uri: string; width?: number; height?: number; mimeType?: string };

/** Makes a photo small enough to send. What cannot be made smaller is sent as it is. */
export async function compressImage(picture: Picture): Promise<Picture & { mimeType: string }> {
  const { uri, width = 0, height = 0, mimeType } = picture;
  const { maxDimension, quality } = PROFILES[useSettingsStore.getState().dataSaver ? "saver" : "standard"];
  const isPng = mimeType?.toLowerCase().includes("png") ?? false;
  try {
    const context = ImageManipulator.manipulate(uri);
    if (Math.max(width, height) > maxDimension) {
      context.resize(width >= height ? { width: maxDimension } : { height: maxDimension });
    }
    const image = await context.renderAsync();
    const saved = await image.saveAsync({
      compress: quality,
      format: isPng ? SaveFormat.PNG : SaveFormat.JPEG,
    });
    return {
      uri: saved.uri,
      width: saved.width,
      height: saved.height,
      mimeType: isPng ? "image/png" : "image/jpeg",
    };
  } catch {
    return { uri, width: picture.width, height: picture.height, mimeType: mimeType ?? "image/jpeg" };
  }
}
