import {
  type RecordingOptions,
  RecordingPresets,
  requestRecordingPermissionsAsync,
  useAudioRecorder,
} from "expo-audio";
import { useEffect, useMemo, useState } from "react";
import { Platform } from "react-native";
import { permissionDeniedText } from "@/ui/phone-settings";
import { audioSession } from "./audio-session";
import { NOT_RECORDING, VoiceRecorder } from "./voice-recorder";

/** Mono and a low bit rate are enough for speech. Browsers that cannot record MP4 use their default format. */
const VOICE_NOTE: RecordingOptions = {
  ...RecordingPresets.HIGH_QUALITY,
  numberOfChannels: 1,
  bitRate: 64_000,
  isMeteringEnabled: true,
  web: { mimeType: "audio/mp4", bitsPerSecond: 64_000 },
};

/** A recorder for voice notes that belongs to one screen. */
export function useVoiceRecording() {
  const recorder = useAudioRecorder(VOICE_NOTE);
  const [state, setState] = useState(NOT_RECORDING);
  const voice = useMemo(
    () =>
      new VoiceRecorder(
        {
          recorder,
          options: VOICE_NOTE,
          findProblem: findMicrophoneProblem,
          holdAudio: () => audioSession.hold("recording"),
        },
        (change) => setState((before) => ({ ...before, ...change })),
      ),
    [recorder],
  );
  useEffect(() => {
    voice.enter();
    return () => voice.leave();
  }, [voice]);

  const { ensurePermission, startRecording, stopRecording, cancelRecording, clearRecording, subscribeLevel } =
    voice;
  return {
    ...state,
    ensurePermission,
    startRecording,
    stopRecording,
    cancelRecording,
    clearRecording,
    subscribeLevel,
  };
}

async function findMicrophoneProblem(): Promise<string> {
  if (!(await hasMicrophone())) return "میکروفونی پیدا نشد";
  const access = await requestRecordingPermissionsAsync();
  return access.granted ? "" : permissionDeniedText("دسترسی به میکروفون رد شد", access);
}

/** Checks only in browsers, because every phone has a microphone. */
async function hasMicrophone(): Promise<boolean> {
  if (Platform.OS !== "web") return true;
  const devices = await navigator.mediaDevices?.enumerateDevices();
  return Boolean(devices?.some(({ kind }) => kind === "audioinput"));
}
