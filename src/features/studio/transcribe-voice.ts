/*
 * Uploads a voice recording and returns the recognised text, trimmed, treating a blank result as
 * an error.
 */
import { asRecord } from "@/core/errors";
import { readReply } from "@/core/http/reply";
import { text } from "@/core/http/shape";
import { uploadFileTo } from "@/core/http/upload-file";

/** Returns the transcript of a recording. Throws if it contains no speech. */
export async function transcribeStudioVoice(uri: string): Promise<string> {
  // The query is cut off before the ending is read, so `note.WAV?v=1` gives `wav`; an address
  // without an ending counts as `m4a`.
  const [, ending = ""] = /\.(\w+)$/.exec(uri.split("?")[0]) ?? [];
  const extension = ending.toLowerCase() || "m4a";
  const result = await uploadFileTo(
    "/v0/assets/transcribe",
    { uri, name: `studio-voice-${Date.now()}.${extension}`, type: `audio/${extension}` },
    {},
    { timeoutMs: 0 },
  );
  return readReply(result, "صدا به متن تبدیل نشد؛ دوباره تلاش کنید.", (payload) => {
    const spoken = text(asRecord(payload)?.transcribedText).trim();
    if (!spoken) throw new TypeError("Nothing was said");
    return spoken;
  }).payload;
}
