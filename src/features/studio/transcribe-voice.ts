import { asRecord } from "@/core/errors";
import { uploadFileTo } from "@/core/http/upload-file";

/** What was said in a recording. */
export async function transcribeStudioVoice(uri: string): Promise<string> {
  const [, ending = ""] = /\.(\w+)$/.exec(uri.split("?")[0]) ?? [];
  const extension = ending.toLowerCase() || "m4a";
  const { status, body } = await uploadFileTo(
    "/v0/assets/transcribe",
    { uri, name: `studio-voice-${Date.now()}.${extension}`, type: `audio/${extension}` },
    {},
    { timeoutMs: 0 },
  );
  const reply = asRecord(body);
  const text = asRecord(reply?.payload)?.transcribedText;
  const spoken = typeof text === "string" ? text.trim() : "";
  if (status < 200 || status > 299 || reply?.success !== true || !spoken) {
    const message = reply?.message;
    throw new Error(
      typeof message === "string" && message ? message : "صدا به متن تبدیل نشد؛ دوباره تلاش کنید.",
    );
  }
  return spoken;
}
