import type { SharingOptions } from "expo-sharing";

/** In a browser, no share sheet opens: the caller only gets a URL of the file. */
export async function offerFile(bytes: Uint8Array<ArrayBuffer>, _name: string, { mimeType }: SharingOptions) {
  return { uri: URL.createObjectURL(new Blob([bytes], { type: mimeType })), shared: false };
}
