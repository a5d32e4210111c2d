/*
 * Turns a recording's form fields into a finished transcript record, numbered by a counter that
 * lives as long as the module.
 */
import type { VoiceRecord } from "@/domain/assistant/asset";

const HEARD = "فروش این هفته چقدر بود؟";

let lastId = 0;

/** Returns the same transcript for every recording. */
export function hearVoice(assetId: string, userId: number, form: Record<string, unknown>): VoiceRecord {
  const now = new Date().toISOString();
  lastId += 1;
  // A durationMs of 2500 becomes 2.5. A waveform string must be valid JSON, or the parse throws.
  return {
    id: lastId,
    assetId,
    userId,
    transcribedText: HEARD,
    languageCode: "fa",
    duration: Number(form.durationMs ?? 0) / 1000,
    status: "TRANSCRIBED",
    createdAt: now,
    updatedAt: now,
    waveform: typeof form.waveform === "string" ? JSON.parse(form.waveform) : null,
  };
}
