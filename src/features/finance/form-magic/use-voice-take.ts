/*
 * Runs one voice take from the first press to the finished note. `toggle` starts or stops
 * depending on `isRecording`, `busy` blocks presses while either step is under way, and a timer
 * feeds `elapsed` and ends the take at the limit. Only a note that is long enough reaches
 * `onRecorded`.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { useVoiceRecording } from "@/media/sound/use-voice-recording";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { FORM_MAGIC_LIMITS } from "./targets";

const TICK_MS = 250;

type Options = { open: boolean; onRecorded: (uri: string, durationMs: number) => void };

/**
 * Lets the user record a voice note. Very short notes are discarded, and recording stops at the time limit. The
 * microphone is off whenever the dialog is closed.
 */
export function useVoiceTake({ open, onRecorded }: Options) {
  const recording = useVoiceRecording();
  const { isRecording, error, ensurePermission, startRecording, stopRecording, cancelRecording } = recording;
  const [elapsed, setElapsed] = useState(0);
  const [busy, setBusy] = useState<"starting" | "stopping" | null>(null);
  // False once the dialog has closed. If the microphone starts only after that, it is switched off again.
  const isWanted = useRef(false);

  useLayoutEffect(() => {
    if (!open) isWanted.current = false;
  }, [open]);
  useEffect(() => {
    if (open) void ensurePermission();
  }, [open, ensurePermission]);
  useEffect(() => {
    if (error) Toast.show({ type: "error", text1: error });
  }, [error]);

  const start = async () => {
    haptic.impact();
    setElapsed(0);
    setBusy("starting");
    // Must be set before the await. Closing the dialog or calling `discard` while the microphone
    // starts sets it back to false, and the check after the await then cancels the recording.
    isWanted.current = true;
    await startRecording();
    if (!isWanted.current) void cancelRecording();
    setBusy(null);
  };

  const stop = async () => {
    // The timer can call this again while an earlier stop is still waiting, and the note must be
    // handed over only once.
    if (busy === "stopping") return;
    setBusy("stopping");
    const note = await stopRecording();
    setBusy(null);
    if (!note) return;
    // With a minimum of 700, a note of 650 ms is dropped and one of exactly 700 ms is kept.
    if (note.durationMs < FORM_MAGIC_LIMITS.minVoiceMillis) {
      haptic.warning();
      Toast.show({ type: "info", text1: "صدا خیلی کوتاه بود", text2: "دوباره بزنید و کامل بگویید" });
      return;
    }
    haptic.success();
    onRecorded(note.uri, note.durationMs);
  };

  // An effect event sees the current `busy` and `onRecorded`, so the timer effect can depend on
  // `isRecording` alone and is not restarted by other renders.
  const tick = useEffectEvent((seconds: number) => {
    setElapsed(seconds);
    if (seconds >= FORM_MAGIC_LIMITS.maxVoiceSeconds) void stop();
  });
  useEffect(() => {
    if (!isRecording) return;
    const startedAt = Date.now();
    const timer = setInterval(() => tick((Date.now() - startedAt) / 1000), TICK_MS);
    return () => clearInterval(timer);
  }, [isRecording]);

  return {
    isRecording,
    subscribeLevel: recording.subscribeLevel,
    elapsed,
    isBusy: busy !== null,
    isStopping: busy === "stopping",
    toggle: () => {
      if (busy) return;
      void (isRecording ? stop() : start());
    },
    discard: () => {
      isWanted.current = false;
      void cancelRecording();
      setElapsed(0);
    },
  };
}
