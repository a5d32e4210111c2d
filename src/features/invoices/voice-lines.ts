import { useMutation } from "@tanstack/react-query";
import { asResult, noReply } from "@/core/http/api";
import { getAuthHeaders, parseJson } from "@/core/http/authorized-fetch";
import { appendFile } from "@/core/http/file-part";
import { type Reply, readReply } from "@/core/http/reply";
import { API_URL } from "@/core/http/server-address";
import { record } from "@/core/http/shape";
import { inferAudioExtensionFromUri, inferAudioMimeTypeFromUri } from "@/media/sound/audio-format";
import { showFailure } from "./api";

/** Sends a recording and gives the invoice lines that the service heard in it. This may take long: no time limit. */
export async function requestInvoiceVoiceLines(voiceUri: string): Promise<Reply<object>> {
  const uri = voiceUri.trim();
  if (!uri) throw new Error("فایل صوتی ضبط‌شده در دسترس نیست");
  const form = new FormData();
  await appendFile(form, "voiceFile", {
    uri,
    name: `invoice-voice-${Date.now()}.${inferAudioExtensionFromUri(uri)}`,
    type: inferAudioMimeTypeFromUri(uri),
  });
  const headers = await getAuthHeaders();
  const result = await fetch(`${API_URL}/v0/invoices/ai-lines`, { method: "POST", headers, body: form })
    .then(async (response) =>
      asResult({ ok: response.ok, status: response.status, body: parseJson(await response.text()) }),
    )
    .catch(noReply);
  return readReply(result, "استخراج ردیف‌ها از صدا انجام نشد", record());
}

export function useInvoiceVoiceLines() {
  return useMutation({
    mutationFn: ({ voiceUri }: { voiceUri: string }) => requestInvoiceVoiceLines(voiceUri),
    onError: showFailure,
  });
}
