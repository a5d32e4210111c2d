import { members } from "../assistant/untrusted";

export const VOICE_TRANSCRIPT_REASONS = [
  "EMPTY",
  "TOO_LONG",
  "PROVIDER",
  "TIMEOUT",
  "DAILY_CAP",
  "SANDBOX_CAP",
  "INTERRUPTED",
] as const;
export type VoiceTranscriptReason = (typeof VOICE_TRANSCRIPT_REASONS)[number];
const TRANSCRIPT_STATUSES = ["PENDING", "DONE", "FAILED", "SKIPPED"] as const;

export type VoiceTranscript = {
  status: (typeof TRANSCRIPT_STATUSES)[number];
  text?: string;
  reason?: VoiceTranscriptReason;
  at?: string;
};

/** Signals that can be sent to a customer's channel: message seen, typing started, typing stopped. */
export const CHANNEL_SENDER_ACTIONS = ["mark_seen", "typing_on", "typing_off"] as const;
export const DEFAULT_INSTAGRAM_COMMENT_SETTINGS = { enabled: false, praise: true, enabledAt: null } as const;
/** Placeholders in saved replies. The service fills in the customer's and the shop's name if it gets the reply's id. */
export const SAVED_REPLY_VARIABLES = ["{نام}", "{نام فروشگاه}"] as const;

export const isVoiceAttachmentKind = (kind: string | null | undefined) =>
  kind === "voice" || kind === "audio";
export const pageCommentContactId = (id: string | number) => `comment:${id}`;

const oneOf = <T>(choices: readonly T[], value: unknown) => choices.find((choice) => choice === value);

export function readVoiceTranscript(attachment: unknown): VoiceTranscript | null {
  const transcript = members(members(attachment)?.transcript);
  const status = oneOf(TRANSCRIPT_STATUSES, transcript?.status);
  if (!transcript || !status) return null;
  const text = typeof transcript.text === "string" ? transcript.text.trim() : "";
  const reason = oneOf(VOICE_TRANSCRIPT_REASONS, transcript.reason);
  return {
    status,
    ...(text && { text }),
    ...(reason && { reason }),
    ...(typeof transcript.at === "string" && { at: transcript.at }),
  };
}
