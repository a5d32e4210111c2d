import type { SharingOptions } from "expo-sharing";

/** A browser has no share sheet for files. */
export async function offerFile(bytes: Uint8Array<ArrayBuffer>, _name: string, { mimeType }: SharingOptions) {
  return { uri: URL.createObjectURL(new Blob([bytes], { type: mimeType })), shared: false };
}
