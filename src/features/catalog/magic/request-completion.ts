import { CancelledError } from "@tanstack/react-query";
import { appendFile } from "@/core/http/file-part";
import { readReply } from "@/core/http/reply";
import { record } from "@/core/http/shape";
import { slowRequest } from "@/core/http/slow-request";
import { useBusinessStore } from "@/core/session/business-store";
import { voiceFile } from "@/media/sound/voice-file";

type CompletionRequest = {
  path: string;
  /** Names and values. Empty fields are undefined and not sent, as "" would tell the server to leave them empty. */
  fields: [string, string | undefined][];
  voice: { uri?: string | null; namePrefix: string };
  failedText: string;
  signal?: AbortSignal;
};

export type CompletionReply = { message: string; payload: object };

/**
 * Sends the form's current values, with a voice note if there is one, and returns the server's proposal. Throws a
 * `CancelledError` if the request was aborted, or if the user has switched to another business meanwhile.
 */
export async function requestCompletion(request: CompletionRequest): Promise<CompletionReply> {
  const { path, fields, voice, failedText, signal } = request;
  const businessId = useBusinessStore.getState().currentBusinessId;
  const failIfOutdated = () => {
    const isSameBusiness = useBusinessStore.getState().currentBusinessId === businessId;
    if (signal?.aborted || !isSameBusiness) throw new CancelledError();
  };
  failIfOutdated();
  const form = new FormData();
  for (const [name, value] of fields) if (value !== undefined) form.append(name, value);
  if (voice.uri != null) {
    const uri = voice.uri.trim();
    if (!uri) throw new Error("مسیر فایل صوتی معتبر نیست");
    await appendFile(form, "voiceFile", await voiceFile(uri, voice.namePrefix));
  }
  const cancelIfLeft = (error: unknown) => {
    if (signal?.aborted) throw new CancelledError();
    throw error;
  };
  const init = { method: "POST", body: form, signal, beforeSend: failIfOutdated };
  const result = await slowRequest(path, init).catch(cancelIfLeft);
  failIfOutdated();
  const { payload, message } = readReply(result, failedText, record<object>());
  return { message: message || "پیشنهاد هوشمند آماده شد", payload };
}

/** Returns the trimmed text, or undefined if the value is blank or not a string. */
export const filledText = (value: unknown) =>
  typeof value === "string" ? value.trim() || undefined : undefined;
