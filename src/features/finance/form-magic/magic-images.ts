import { ImageManipulator, type ImageRef, SaveFormat } from "expo-image-manipulator";
import { loadWithin } from "@/media/pictures/compress-image";
import type { FormMagicPage } from "./source";

const LONGEST_SIDE = 2000;

type Picture = { uri: string; width?: number; height?: number };

/** Saves a picked photo as a JPEG page that is small enough to send and large enough to read. */
export async function prepareImage(picture: Picture): Promise<FormMagicPage> {
  const file = await saved(await loadWithin(LONGEST_SIDE, picture), 0.85);
  return { ...file, key: file.uri, mimeType: "image/jpeg" };
}

/** Rotates the page clockwise by 90 degrees. */
export async function rotateImage(page: FormMagicPage): Promise<FormMagicPage> {
  const turned = await ImageManipulator.manipulate(page.uri).rotate(90).renderAsync();
  return { ...page, ...(await saved(turned, 0.9)) };
}

async function saved(image: ImageRef, compress: number) {
  const { uri, width, height } = await image.saveAsync({ compress, format: SaveFormat.JPEG });
  return { uri, width, height, fileName: `form-magic-${Date.now()}.jpg` };
}
