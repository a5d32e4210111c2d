/*
 * Turns remote picture addresses into local files, downloading them at the same time and returning
 * the successful ones in input order.
 */
import { Platform } from "react-native";

export type DownloadedImage = { uri: string; name: string; mimeType: string };

const MOST_IMAGES = 8;

export function guessImageType(address: string): { ext: string; mimeType: string } {
  // Drops the query, so `a.PNG?w=200` gives png. Other endings, or none, count as JPEG.
  const path = address.split("?")[0].toLowerCase();
  if (path.endsWith(".png")) return { ext: "png", mimeType: "image/png" };
  if (path.endsWith(".webp")) return { ext: "webp", mimeType: "image/webp" };
  return { ext: "jpg", mimeType: "image/jpeg" };
}

/** Downloads pictures to the phone's cache, leaving out those that fail. Returns an empty list in a browser. */
export async function downloadImagesToLocal(
  addresses: readonly string[],
  limit = MOST_IMAGES,
): Promise<DownloadedImage[]> {
  // Filtering before cutting keeps unusable addresses from taking up places within the limit.
  const wanted = addresses.filter((address) => /^https?:/i.test(address)).slice(0, limit);
  if (Platform.OS === "web" || wanted.length === 0) return [];
  // Loaded only after the browser check, so the web never runs this import.
  const { File, Paths } = await import("expo-file-system");
  const downloads = wanted.map(async (address, index): Promise<DownloadedImage> => {
    const { ext, mimeType } = guessImageType(address);
    // The index separates files named within the same millisecond.
    const name = `crawler-${Date.now()}-${index}.${ext}`;
    const file = await File.downloadFileAsync(address, new File(Paths.cache, name));
    return { uri: file.uri, name, mimeType };
  });
  const settled = await Promise.allSettled(downloads);
  return settled.flatMap((result) => (result.status === "fulfilled" ? [result.value] : []));
}
