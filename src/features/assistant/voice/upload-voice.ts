import { getUserFacingErrorMessage } from "@/core/errors";
import { UploadCancelledError, UploadConnectionError, uploadFile } from "@/media/uploads/upload-file";
import type { VoiceSend } from "./voice-send";

type RecordedVoice = Pick<VoiceSend, "uri" | "waveform" | "durationMs">;

/** The voice messages uploaded since the app was started, by asset id. */
const recorded = new Map<string, RecordedVoice>();

/** For a voice message in `recorded`, returns the local file, waveform and duration, so that nothing is downloaded. */
export const getRecordedVoiceMeta = (assetId: string) => recorded.get(assetId);

/**
 * Returns an error with a text for the user. Cancellations and connection errors are returned unchanged, so that the
 * store can recognise a lost connection and retry.
 */
export function uploadFailure(error: unknown, fallback: string): Error {
  if (error instanceof UploadCancelledError || error instanceof UploadConnectionError) return error;
  return new Error(getUserFacingErrorMessage(error, fallback));
}

export async function uploadVoice(
  send: VoiceSend,
  signal: AbortSignal,
): Promise<Required<Pick<VoiceSend, "assetId" | "transcript" | "isNative">>> {
  const { id, chatId, uri, fileName, mimeType, durationMs, waveform } = send;
  try {
    const asset = await uploadFile(String(chatId ?? ""), id, { uri, name: fileName, mimeType }, "chat", {
      signal,
      timeoutMs: Math.min(180_000, 60_000 + 2 * durationMs),
      fields: {
        durationMs: String(Math.round(durationMs)),
        ...(waveform.length > 0 ? { waveform: JSON.stringify(waveform) } : {}),
      },
    });
    const assetId = asset.assetId || asset.id;
    const isNative = asset.voice?.status === "NATIVE";
    const transcript = isNative ? "" : (asset.voice?.transcribedText?.trim() ?? "");
    if (!assetId) throw new Error("شناسه فایل صوتی نامعتبر است");
    if (!isNative && !transcript) throw new Error("متنی در پیام صوتی شناسایی نشد");
    recorded.set(assetId, { uri, waveform, durationMs });
    return { assetId, transcript, isNative };
  } catch (error) {
    throw uploadFailure(error, "تبدیل صدا به متن ناموفق بود");
  }
}
