import { CancelledError } from "@tanstack/react-query";
import { asRecord, sanitizeUserFacingMessage } from "@/core/errors";
import { getAuthHeaders } from "@/core/http/authorized-fetch";
import { appendFile, type LocalFile } from "@/core/http/file-part";
import { API_URL } from "@/core/http/server-address";
import { useBusinessStore } from "@/core/session/business-store";

type CompletionRequest = {
  path: string;
  /** Only what the user gave: an empty field would tell the server to leave it empty. */
  fields: [string, string | undefined][];
  voice?: LocalFile;
  failedText: string;
  signal?: AbortSignal;
};

export type CompletionReply = { success: true; message: string; payload: unknown };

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
  if (voice) await appendFile(form, "voiceFile", voice);
  const headers = await getAuthHeaders();
  failIfOutdated();

  const response = await send(path, form, headers, signal);
  const reply = asRecord(await response?.json().catch(() => null));
  failIfOutdated();
  if (!response || !reply) throw new Error("پاسخ نامعتبر از سرور دریافت شد");
  if (response.ok && reply.success === true && reply.payload) {
    const message = filledText(reply.message) ?? "پیشنهاد هوشمند آماده شد";
    return { success: true, message, payload: reply.payload };
  }
  // `error` holds a sentence or only a code.
  const reasons = [reply.error, reply.message].map((text) => sanitizeUserFacingMessage(filledText(text)));
  throw new Error(reasons.find(Boolean) ?? failedText);
}

/** Reading pictures and voice takes long, so this request has no time limit. Null when no reply came. */
async function send(path: string, body: FormData, headers: Record<string, string>, signal?: AbortSignal) {
  try {
    return await fetch(`${API_URL}${path}`, { method: "POST", headers, body, signal });
  } catch {
    // A phone names no cancelled request: it looks like one that found no server.
    if (signal?.aborted) throw new CancelledError();
    return null;
  }
}

/** The trimmed text, when there is any. */
export const filledText = (value: unknown) =>
  typeof value === "string" ? value.trim() || undefined : undefined;
