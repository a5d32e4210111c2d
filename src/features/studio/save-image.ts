import { isAvailableAsync, shareAsync } from "expo-sharing";
import { permissionDeniedText } from "@/ui/phone-settings";

const REMOTE = /^https?:\/\//i;

/** Puts a picture into the phone's photo library. Only adding is asked for, never reading. */
export async function saveImageToGallery(location: string): Promise<void> {
  // Its module does not load in a browser. Its newer interface reads back what it adds, which needs more rights.
  const { requestPermissionsAsync, saveToLibraryAsync } = await import("expo-media-library/legacy");
  const access = await requestPermissionsAsync(true);
  if (!access.granted) {
    const refused = "اجازه دسترسی به گالری داده نشد";
    throw new Error(access.canAskAgain ? `${refused}.` : permissionDeniedText(refused, access));
  }
  const [, extension = "jpg"] = /\.(png|webp|jpeg)$/.exec(location.split("?")[0].toLowerCase()) ?? [];
  await saveToLibraryAsync(await toLocalFile(location, `studio-output-${Date.now()}.${extension}`));
}

export async function shareImage(location: string): Promise<void> {
  if (!(await isAvailableAsync())) throw new Error("اشتراک‌گذاری در این دستگاه در دسترس نیست.");
  const file = await toLocalFile(location, `studio-share-${Date.now()}.jpg`);
  await shareAsync(file, { mimeType: "image/jpeg" });
}

/** Fails when the server refuses the picture, so that no error page is taken for one. */
async function toLocalFile(location: string, name: string): Promise<string> {
  if (!REMOTE.test(location)) return location;
  const { File, Paths } = await import("expo-file-system");
  if (!Paths.cache) throw new Error("حافظه موقت دستگاه در دسترس نیست.");
  return (await File.downloadFileAsync(location, new File(Paths.cache, name))).uri;
}
