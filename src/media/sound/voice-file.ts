import type { LocalFile } from "@/core/http/file-part";

const MIME_TYPES: Record<string, string> = {
  m4a: "audio/m4a",
  mp3: "audio/mpeg",
  wav: "audio/wav",
  aac: "audio/aac",
  caf: "audio/x-caf",
  ogg: "audio/ogg",
  opus: "audio/ogg",
  flac: "audio/flac",
  webm: "audio/webm",
};

const endingOf = (uri: string) => /\.(\w+)$/.exec(uri.split("?")[0].trim())?.[1].toLowerCase() ?? "";

const inferAudioMimeTypeFromUri = (uri: string) => MIME_TYPES[endingOf(uri)] ?? "audio/m4a";

function inferAudioExtensionFromUri(uri: string): string {
  const ending = endingOf(uri);
  return ending === "mpeg" ? "mp3" : ending || "m4a";
}

/** Returns a recording as a file to upload, with a unique name. */
export async function voiceFile(uri: string, namePrefix: string): Promise<LocalFile> {
  const { type, extension } = uri.startsWith("blob:")
    ? await formatOfBlob(uri)
    : { type: inferAudioMimeTypeFromUri(uri), extension: inferAudioExtensionFromUri(uri) };
  return { uri, type, name: `${namePrefix}-${Date.now()}.${extension}` };
}

/** Returns the format of a browser's recording. Its URL has no file extension, so the format is read from the blob. */
async function formatOfBlob(uri: string) {
  const [type] = (await (await fetch(uri)).blob()).type.split(";");
  return { type: type || "audio/webm", extension: type.split("/")[1] || "webm" };
}
