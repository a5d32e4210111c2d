import { File, Paths } from "expo-file-system";
import { isAvailableAsync, shareAsync } from "expo-sharing";

export type SavedPdf = { uri: string; shared: boolean };

/** Saves the PDF in the cache, replacing an earlier file with the same name, and offers to print or send it. */
export async function sharePdf(
  bytes: Uint8Array<ArrayBuffer>,
  filename: string,
  title: string,
): Promise<SavedPdf> {
  const file = new File(Paths.cache, filename);
  if (file.exists) file.delete();
  file.create();
  file.write(bytes);
  const shared = await isAvailableAsync();
  if (shared) {
    await shareAsync(file.uri, { mimeType: "application/pdf", dialogTitle: title, UTI: "com.adobe.pdf" });
  }
  return { uri: file.uri, shared };
}
