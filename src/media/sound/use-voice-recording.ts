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

/** Speech needs no more. A browser that cannot write this container takes its own. */
const VOICE_NOTE: RecordingOptions = {
  ...RecordingPresets.HIGH_QUALITY,
  numberOfChannels: 1,
  bitRate: 64_000,
  isMeteringEnabled: true,
  web: { mimeType: "audio/mp4", bitsPerSecond: 64_000 },
};

/** A screen's own recorder. */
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

/** Every phone has one. */
async function hasMicrophone(): Promise<boolean> {
  if (Platform.OS !== "web") return true;
  const devices = await navigator.mediaDevices?.enumerateDevices();
  return Boolean(devices?.some(({ kind }) => kind === "audioinput"));
}
