import { CancelledError } from "@tanstack/react-query";
import { appendFile } from "@/core/http/file-part";
import { readReply } from "@/core/http/reply";
import { record } from "@/core/http/shape";
import { slowRequest } from "@/core/http/slow-request";
import { useBusinessStore } from "@/core/session/business-store";
import { voiceFile } from "@/media/sound/voice-file";

type CompletionRequest = {
  path: string;
  /** Only what the user gave: an empty field would tell the server to leave it empty. */
  fields: [string, string | undefined][];
  voice: { uri?: string | null; namePrefix: string };
  failedText: string;
  signal?: AbortSignal;
};

export type CompletionReply = { message: string; payload: object };

/**
 * Sends a form as it stands, with a voice note if there is one, and gives the server's proposal for it. When the
 * user has moved on to another business meanwhile, it ends as cancelled.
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

/** The trimmed text, when there is any. */
export const filledText = (value: unknown) =>
  typeof value === "string" ? value.trim() || undefined : undefined;
