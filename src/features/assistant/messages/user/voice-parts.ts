import { getAssetUrl } from "@/core/images";
import type { AssetPreview, VoiceRecord } from "@/domain/assistant/asset";
import { NATIVE_VOICE_PLACEHOLDER } from "@/domain/assistant/message-content";
import { placeholderPeaks } from "@/domain/assistant/waveform";
import { getRecordedVoiceMeta } from "../../voice/upload-voice";
import type { VoiceSend } from "../../voice/voice-send";

const filled = (peaks: readonly number[] | null | undefined) => (peaks?.length ? peaks : null);

/**
 * Returns the player's props for a voice message that the server has stored. If this phone uploaded the message since
 * the app was started, the player uses the local file.
 */
export function storedVoice(asset: AssetPreview, voice: VoiceRecord | null | undefined) {
  const local = getRecordedVoiceMeta(asset.id);
  return {
    source: local?.uri || getAssetUrl(asset),
    durationMs: voice?.duration ? voice.duration * 1000 : local?.durationMs,
    peaks: filled(voice?.waveform) ?? filled(local?.waveform) ?? placeholderPeaks(asset.id),
  };
}

export const pendingVoice = ({ id, uri, durationMs, waveform }: VoiceSend) => ({
  source: uri,
  durationMs,
  peaks: filled(waveform) ?? placeholderPeaks(id),
});

/** Returns a voice message's text, without the placeholder that stands for a missing transcript. */
export function spokenText(text: string): string {
  const trimmed = text.trim();
  if (trimmed === NATIVE_VOICE_PLACEHOLDER) return "";
  const prefix = `${NATIVE_VOICE_PLACEHOLDER}\n`;
  return trimmed.startsWith(prefix) ? trimmed.slice(prefix.length).trim() : text;
}
