/*
 * Builds an upload from the URI of a voice recording. The MIME type and the extension are inferred
 * from the URI's text alone, without reading the file, and fall back to M4A when the text gives
 * none.
 */
import type { LocalFile } from "@/core/http/file-part";

const MIME_TYPES: Record<string, string> = {
  ".m4a": "audio/m4a",
  ".mp3": "audio/mpeg",
  ".wav": "audio/wav",
  ".aac": "audio/aac",
  ".ogg": "audio/ogg",
  ".opus": "audio/ogg",
  ".flac": "audio/flac",
  ".webm": "audio/webm",
};

export function inferAudioMimeTypeFromUri(uri: string): string {
  const address = uri.trim().toLowerCase();
  const ending = Object.keys(MIME_TYPES).find((extension) => address.endsWith(extension));
  return ending ? MIME_TYPES[ending] : "audio/m4a";
}

export function inferAudioExtensionFromUri(uri: string): string {
  const path = uri.split("?")[0].trim();
  const extension = path.includes(".") ? path.slice(path.lastIndexOf(".") + 1).toLowerCase() : "";
  // "note.MPEG?x=1" gives "mpeg", which becomes "mp3". Without a dot, or with nothing after it,
  // the result is "m4a".
  return extension === "mpeg" ? "mp3" : extension || "m4a";
}

type AudioFormat = { type: string; extension: string };

const inferAudioFormat = (uri: string): AudioFormat => ({
  type: inferAudioMimeTypeFromUri(uri),
  extension: inferAudioExtensionFromUri(uri),
});

/** A voice note as an upload, under a name of its own. */
export function voiceFile(uri: string, namePrefix: string, formatOf = inferAudioFormat): LocalFile {
  const address = uri.trim();
  // Checked after trimming, so a URI of spaces throws before `formatOf` is called.
  if (!address) throw new Error("مسیر فایل صوتی معتبر نیست");
  const { type, extension } = formatOf(address);
  return { uri: address, name: `${namePrefix}-${Date.now()}.${extension}`, type };
}
