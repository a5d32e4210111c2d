const MIME_TYPES: Record<string, string> = {
  m4a: "audio/m4a",
  mp3: "audio/mpeg",
  wav: "audio/wav",
  aac: "audio/aac",
  ogg: "audio/ogg",
  opus: "audio/ogg",
  webm: "audio/webm",
};

const extensionOf = (uri: string) => {
  const path = uri.split("?")[0].trim();
  return path.includes(".") ? path.slice(path.lastIndexOf(".") + 1).toLowerCase() : "";
};

export const inferAudioMimeTypeFromUri = (uri: string) => MIME_TYPES[extensionOf(uri)] ?? "audio/m4a";

export function inferAudioExtensionFromUri(uri: string): string {
  const extension = extensionOf(uri);
  return extension === "mpeg" ? "mp3" : extension || "m4a";
}
