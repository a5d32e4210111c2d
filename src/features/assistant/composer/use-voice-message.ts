import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useEffectEvent, useRef } from "react";
import { useVoiceRecording } from "@/media/sound/use-voice-recording";
import { haptic, withImpact } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import type { VoiceSendInput } from "../voice/voice-send";

const SHORTEST_MS = 700;
const LONGEST_MS = 300_000;

export type RecordedVoice = Pick<VoiceSendInput, "uri" | "fileName" | "mimeType" | "durationMs" | "waveform">;

/** Records voice messages in the composer. A recording is sent by the user, or automatically after five minutes. */
export function useVoiceMessage(onRecorded: (voice: RecordedVoice) => void) {
  const { isRecording, recordingStartedAt, error, subscribeLevel, ...recorder } = useVoiceRecording();
  const isChanging = useRef(false);

  /** Ignores a start or stop while another one is still in progress. */
  const once = async (change: () => Promise<unknown>) => {
    if (isChanging.current) return;
    isChanging.current = true;
    await change().finally(() => {
      isChanging.current = false;
    });
  };

  const start = () =>
    once(() => {
      haptic.impact();
      return recorder.startRecording();
    });

  const send = () =>
    once(async () => {
      const recording = await recorder.stopRecording();
      if (!recording) return;
      if (recording.durationMs < SHORTEST_MS) {
        Toast.show({ type: "info", text1: "برای ارسال پیام صوتی، کمی طولانی‌تر صحبت کنید" });
        return;
      }
      onRecorded({ ...recording, fileName: `recording-${Date.now()}.m4a`, mimeType: "audio/m4a" });
    });

  const cancel = withImpact(() => recorder.cancelRecording());

  // Cancel on blur: on another screen, the user would not see that the microphone is on.
  const { cancelRecording } = recorder;
  useFocusEffect(useCallback(() => () => void cancelRecording(), [cancelRecording]));

  const sendByItself = useEffectEvent(send);
  useEffect(() => {
    if (recordingStartedAt === null) return;
    const timer = setTimeout(() => void sendByItself(), LONGEST_MS);
    return () => clearTimeout(timer);
  }, [recordingStartedAt]);

  useEffect(() => {
    if (error) Toast.show({ type: "error", text1: error });
  }, [error]);

  return { startedAt: isRecording ? recordingStartedAt : null, subscribeLevel, start, send, cancel };
}
