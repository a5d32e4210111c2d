import { isAvailableAsync, shareAsync } from "expo-sharing";
import { permissionDeniedText } from "@/ui/phone-settings";

const REMOTE = /^https?:\/\//i;

/** Saves a picture to the phone's photo library. Asks only for permission to add pictures, not to read them. */
export async function saveImageToGallery(location: string): Promise<void> {
  // Imported on first use, because the module throws in a browser. This is the legacy API, because the newer one reads
  // back the pictures that it adds, which needs more permissions.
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

/**
 * Returns the URI of the picture on the phone, and downloads it first if necessary. Throws on an HTTP error, so that an
 * error page is never saved as a picture.
 */
async function toLocalFile(location: string, name: string): Promise<string> {
  if (!REMOTE.test(location)) return location;
  const { File, Paths } = await import("expo-file-system");
  if (!Paths.cache) throw new Error("حافظه موقت دستگاه در دسترس نیست.");
  return (await File.downloadFileAsync(location, new File(Paths.cache, name))).uri;
}
