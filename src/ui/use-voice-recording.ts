import {
  type RecordingOptions,
  RecordingPresets,
  requestRecordingPermissionsAsync,
  useAudioRecorder,
} from "expo-audio";
import { useEffect, useRef, useState } from "react";
import { Platform } from "react-native";
import { logError } from "@/core/log";
import { audioSession } from "./audio-session";

/** Speech needs no more. A browser that cannot write this container takes its own. */
const VOICE_NOTE: RecordingOptions = {
  ...RecordingPresets.HIGH_QUALITY,
  numberOfChannels: 1,
  bitRate: 64_000,
  web: { mimeType: "audio/mp4", bitsPerSecond: 64_000 },
};

export type VoiceNote = { uri: string; durationMs: number };

/** Records voice notes for one screen, one at a time. The microphone is off again once the screen has gone. */
export function useVoiceRecording() {
  const recorder = useAudioRecorder(VOICE_NOTE);
  const [recordingStartedAt, setRecordingStartedAt] = useState<number | null>(null);
  const [error, setError] = useState("");
  // Read at once, also by a second press before the next drawing.
  const phase = useRef<"idle" | "starting" | "recording" | "stopping">("idle");
  const isGone = useRef(false);
  const releaseAudio = useRef<() => Promise<void>>(undefined);

  const stop = async (): Promise<boolean> => {
    phase.current = "stopping";
    setRecordingStartedAt(null);
    try {
      await recorder.stop();
      return true;
    } catch (failure) {
      // The phone has stopped the recorder itself when its screen closed.
      if (!isGone.current) logError("Stopping a voice recording failed:", failure);
      return false;
    } finally {
      await releaseAudio.current?.();
      releaseAudio.current = undefined;
      phase.current = "idle";
    }
  };

  const startRecording = async () => {
    if (phase.current !== "idle") return;
    phase.current = "starting";
    setError("");
    try {
      const problem = await microphoneProblem();
      if (problem || isGone.current) {
        setError(problem);
        phase.current = "idle";
        return;
      }
      releaseAudio.current = await audioSession.hold("recording");
      await recorder.prepareToRecordAsync();
      recorder.record();
      phase.current = "recording";
      if (isGone.current) await stop();
      else setRecordingStartedAt(Date.now());
    } catch (failure) {
      await releaseAudio.current?.();
      phase.current = "idle";
      if (isGone.current) return;
      logError("Starting a voice recording failed:", failure);
      setError("خطا در شروع ضبط صدا");
    }
  };

  const stopRecording = async (): Promise<VoiceNote | null> => {
    if (phase.current !== "recording" || recordingStartedAt === null) return null;
    const durationMs = Date.now() - recordingStartedAt;
    const isStopped = await stop();
    if (isStopped && recorder.uri) return { uri: recorder.uri, durationMs };
    setError("فایل صوتی ضبط‌شده در دسترس نیست");
    return null;
  };

  const cancelRecording = async () => {
    if (phase.current === "recording") await stop();
  };

  const cancelLatest = useRef(cancelRecording);
  cancelLatest.current = cancelRecording;
  useEffect(() => {
    isGone.current = false;
    return () => {
      isGone.current = true;
      cancelLatest.current();
    };
  }, []);

  return {
    isRecording: recordingStartedAt !== null,
    recordingStartedAt,
    error,
    startRecording,
    stopRecording,
    cancelRecording,
  };
}

/** Why nothing can be recorded, in the user's words; empty when the microphone is free to use. */
async function microphoneProblem(): Promise<string> {
  if (!(await hasMicrophone())) return "میکروفونی پیدا نشد";
  const { granted } = await requestRecordingPermissionsAsync();
  return granted ? "" : "دسترسی به میکروفون رد شد";
}

/** Every phone has one. */
async function hasMicrophone(): Promise<boolean> {
  if (Platform.OS !== "web") return true;
  const devices = await navigator.mediaDevices?.enumerateDevices();
  return Boolean(devices?.some(({ kind }) => kind === "audioinput"));
}
