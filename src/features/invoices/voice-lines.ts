/*
 * Uploads a voice recording as form data and hands back the service's reply about the invoice
 * lines. The request function can be called on its own and throws on failure; the hook wraps it in
 * a mutation that also shows the failure.
 */
import { useMutation } from "@tanstack/react-query";
import { appendFile } from "@/core/http/file-part";
import { type Reply, readReply } from "@/core/http/reply";
import { record } from "@/core/http/shape";
import { slowRequest } from "@/core/http/slow-request";
import { voiceFile } from "@/media/sound/voice-file";
import { showFailure } from "@/ui/toast";

/**
 * A minute and a half, passed to `slowRequest` as the limit for this call.
 */
const LIMIT_MS = 90_000;

/** Sends a recording and returns the service's reply with the invoice lines that it has recognized. */
export async function requestInvoiceVoiceLines(voiceUri: string): Promise<Reply<object>> {
  // A URI of nothing but spaces is refused here, before a file is read or a request is made.
  const uri = voiceUri.trim();
  if (!uri) throw new Error("فایل صوتی ضبط‌شده در دسترس نیست");
  const form = new FormData();
  await appendFile(form, "voiceFile", await voiceFile(uri, "invoice-voice"));
  const request = { method: "POST", body: form, limitMs: LIMIT_MS };
  const result = await slowRequest("/v0/invoices/ai-lines", request);
  return readReply(result, "استخراج ردیف‌ها از صدا انجام نشد", record());
}

export function useInvoiceVoiceLines() {
  return useMutation({
    mutationFn: ({ voiceUri }: { voiceUri: string }) => requestInvoiceVoiceLines(voiceUri),
    onError: showFailure,
  });
}
