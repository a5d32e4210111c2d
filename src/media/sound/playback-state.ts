import { formatVoiceDuration } from "@/domain/text/voice-duration";

/** Seconds. */
type Clock = { playing: boolean; currentTime: number; duration: number };

const STARTED_AFTER = 0.05;

/** What a voice note shows: its length at rest, and how far it is once it has been started. */
export function voicePosition({ playing, currentTime, duration: reported }: Clock, knownMs?: number | null) {
  const duration = reported > 0 ? reported : (knownMs ?? 0) / 1000;
  const position = duration > 0 ? Math.min(currentTime, duration) : currentTime;
  const isStarted = playing || position > STARTED_AFTER;
  const shown = isStarted ? position : duration;
  return {
    duration,
    progress: isStarted && duration > 0 ? position / duration : 0,
    time: isStarted || duration > 0 ? formatVoiceDuration(shown * 1000) : "",
  };
}

/** The clock of a music file never runs ahead: 59.9 seconds are 0:59. */
export const formatPlayTime = (seconds: number) => formatVoiceDuration(Math.floor(seconds) * 1000);
