import { formatVoiceDuration } from "@/domain/text/voice-duration";

/** Times are in seconds. */
type Clock = { playing: boolean; currentTime: number; duration: number };

const STARTED_AFTER = 0.05;

/**
 * Returns a voice note's duration in seconds, its progress from 0 to 1, and the time to show: the duration (empty if
 * unknown) until the note is started, then the current position.
 */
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

/** Formats the duration of a sound file, or a position in it. Rounds down: 59.9 seconds are "0:59". */
export const formatPlayTime = (seconds: number) => formatVoiceDuration(Math.floor(seconds) * 1000);
