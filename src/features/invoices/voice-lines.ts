import { useMutation } from "@tanstack/react-query";
import { asRecord } from "@/core/errors";
import { getAuthHeaders } from "@/core/http/authorized-fetch";
import { appendFile } from "@/core/http/file-part";
import { API_URL } from "@/core/http/server-address";
import { inferAudioExtensionFromUri, inferAudioMimeTypeFromUri } from "@/media/sound/audio-format";
import { showFailure } from "./reply";

const FAILED_TEXT = "استخراج ردیف‌ها از صدا انجام نشد";

export type InvoiceVoiceLines = { message: string; payload: unknown };

/** Sends a recording and gives the invoice lines that the service heard in it. This may take long: no time limit. */
export async function requestInvoiceVoiceLines(voiceUri: string): Promise<InvoiceVoiceLines> {
  const uri = voiceUri.trim();
  if (!uri) throw new Error("فایل صوتی ضبط‌شده در دسترس نیست");
  const form = new FormData();
  await appendFile(form, "voiceFile", {
    uri,
    name: `invoice-voice-${Date.now()}.${inferAudioExtensionFromUri(uri)}`,
    type: inferAudioMimeTypeFromUri(uri),
  });
  const headers = await getAuthHeaders();
  const response = await fetch(`${API_URL}/v0/invoices/ai-lines`, {
    method: "POST",
    headers,
    body: form,
  }).catch(() => null);
  const reply = asRecord(await response?.json().catch(() => null));
  if (!response || !reply) throw new Error("پاسخ نامعتبر از سرور دریافت شد");
  const [reason, message] = [reply.error, reply.message].map((text) =>
    typeof text === "string" ? text.trim() : "",
  );
  if (!response.ok || reply.success !== true || !reply.payload)
    throw new Error(reason || message || FAILED_TEXT);
  return { message, payload: reply.payload };
}

export function useInvoiceVoiceLines() {
  return useMutation({
    mutationFn: ({ voiceUri }: { voiceUri: string }) => requestInvoiceVoiceLines(voiceUri),
    onError: (error) => showFailure(error, FAILED_TEXT),
  });
}
