/*
 * Records speech with expo-audio on behalf of a voice session. The hook wraps the recorder's calls
 * in a driver, hands it to `createProductVoiceSession` and mirrors the state that the session
 * reports into React. Callers steer the recording through the returned `session` ref, while the
 * hook polls the recorder for duration and level as long as the phase is "recording".
 */
import {
  getRecordingPermissionsAsync,
  RecordingPresets,
  type RecordingStatus,
  requestRecordingPermissionsAsync,
  useAudioRecorder,
} from "expo-audio";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { useSharedValue } from "react-native-reanimated";
import { audioSession } from "@/media/sound/audio-session";
import { haptic } from "@/ui/haptic";
import {
  createProductVoiceSession,
  INITIAL_PRODUCT_VOICE_STATE,
  type ProductVoiceDriver,
  type ProductVoiceSession,
  productVoiceMeterLevel,
} from "./voice-session";

export const METER_SIZE = 28;
const SILENCE: number[] = new Array(METER_SIZE).fill(0);
const READ_EVERY_MS = 80;
/**
 * Two minutes. The hook only reports the limit through `isTooLong`: the caller has to end the
 * recording.
 */
const LONGEST_MS = 120_000;
const FILE_PAUSE_MS = 80;
/**
 * With the pause above, the wait for the file's URI is at most about 8 × 80 = 640 ms.
 */
const FILE_LOOKS = 8;

const VOICE = { ...RecordingPresets.HIGH_QUALITY, isMeteringEnabled: true };

/** Connects a voice session to the phone's microphone. */
export function useVoiceCapture(onVoiceReady: (uri: string) => Promise<void>) {
  const [state, setState] = useState(INITIAL_PRODUCT_VOICE_STATE);
  const [durationMillis, setDurationMillis] = useState(0);
  const levels = useSharedValue(SILENCE);
  const session = useRef<ProductVoiceSession | null>(null);
  // Set only while the audio session is held for recording.
  const releaseAudio = useRef<(() => Promise<void>) | undefined>(undefined);
  // The recorder keeps the first listener that it is given, so this one reads the session from its ref.
  const onStatus = useRef(({ hasError, isFinished }: RecordingStatus) => {
    // An end counts as cut off only while the session still believes that it is recording. A
    // finish reported in another phase is ignored.
    const isCutOff = (hasError || isFinished) && session.current?.getState().phase === "recording";
    if (isCutOff) void session.current?.release(true);
  });
  const recorder = useAudioRecorder(VOICE, onStatus.current);

  // As an effect event, it calls the latest `onVoiceReady` without being a dependency. Otherwise a
  // new callback would run the effect below again and dispose of the session in mid-recording.
  const send = useEffectEvent(onVoiceReady);
  useEffect(() => {
    const driver: ProductVoiceDriver = {
      permission: async () => {
        if ((await getRecordingPermissionsAsync()).granted) return "ready";
        return (await requestRecordingPermissionsAsync()).granted ? "granted-now" : "denied";
      },
      prepare: async () => {
        // A hold that is already there is kept. Taking a second one would overwrite the first
        // one's release function.
        releaseAudio.current ??= await audioSession.hold("recording");
        // Without the options, iOS overwrites the previous recording.
        await recorder.prepareToRecordAsync(VOICE);
      },
      record: () => {
        recorder.record();
        haptic.impact();
      },
      stop: async () => {
        const { durationMillis: recorded } = recorder.getStatus();
        await recorder.stop();
        // On some phones, the file's URI is missing until shortly after the recording has stopped.
        for (let look = 0; !recorder.uri && look < FILE_LOOKS; look += 1) {
          await new Promise((resolve) => setTimeout(resolve, FILE_PAUSE_MS));
        }
        return { uri: recorder.uri ?? "", durationMillis: recorded };
      },
      resetAudioMode: async () => {
        const release = releaseAudio.current;
        // Cleared before the wait, so a second call in the meantime finds nothing left to release.
        releaseAudio.current = undefined;
        await release?.();
      },
      onReady: (uri) => send(uri),
      onChange: setState,
    };
    const created = createProductVoiceSession(driver);
    session.current = created;
    return () => {
      created.dispose();
      session.current = null;
    };
  }, [recorder]);

  const isRecording = state.phase === "recording";
  useEffect(() => {
    if (!isRecording) return;
    const timer = setInterval(() => {
      const status = recorder.getStatus();
      setDurationMillis(status.durationMillis);
      // Drops the oldest level and appends the newest, so the length stays 28. At one reading
      // every 80 ms, the meter spans about 2.2 seconds.
      levels.set([...levels.get().slice(1), productVoiceMeterLevel(status.metering)]);
    }, READ_EVERY_MS);
    // Resetting the duration also turns `isTooLong` off, so the next recording does not begin at
    // the limit.
    return () => {
      clearInterval(timer);
      setDurationMillis(0);
      levels.set(SILENCE);
    };
  }, [isRecording, recorder, levels]);

  return { state, durationMillis, isTooLong: durationMillis >= LONGEST_MS, levels, session };
}
