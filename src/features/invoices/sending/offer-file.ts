import { File, Paths } from "expo-file-system";
import { isAvailableAsync, type SharingOptions, shareAsync } from "expo-sharing";

/** Writes a file to the cache, replacing one with the same name, and opens the share sheet if the phone has one. */
export async function offerFile(bytes: Uint8Array, name: string, options: SharingOptions) {
  const file = new File(Paths.cache, name);
  if (file.exists) file.delete();
  file.create();
  file.write(bytes);
  const shared = await isAvailableAsync();
  if (shared) await shareAsync(file.uri, options);
  return { uri: file.uri, shared };
}
