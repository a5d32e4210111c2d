import Mic from "lucide-react-native/icons/mic";
import Square from "lucide-react-native/icons/square";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { ActivityIndicator, Pressable } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { useVoiceRecording } from "@/media/sound/use-voice-recording";
import { haptic } from "@/ui/haptic";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { useTheme } from "@/ui/theme/use-theme";
import { Toast } from "@/ui/toast";
import { transcribeStudioVoice } from "../transcribe-voice";

/** A press longer than this records until the button is released; a shorter one, until the next press. */
const HOLD_MS = 450;

type StudioVoicePromptButtonProps = { onTranscript: (text: string) => void; disabled?: boolean };

/** Dictation button for a text field: records the user's voice and passes the transcript to `onTranscript`. */
export function StudioVoicePromptButton({ onTranscript, disabled = false }: StudioVoicePromptButtonProps) {
  const { colors } = useTheme();
  const voice = useVoiceRecording();
  const [isWanted, setIsWanted] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  /** Time of the press that started the recording; null once the button is released. */
  const pressedAt = useRef<number | null>(null);
  const isTouched = useRef(false);
  const hasPressed = useRef(false);
  const lastSent = useRef<string | null>(null);
  const { isRecording, audioUri, error, ensurePermission, startRecording, stopRecording } = voice;

  useEffect(() => void ensurePermission(), [ensurePermission]);
  useEffect(() => {
    // The recording is ended here, not in `stop`, because it may not have started yet when the user stops it.
    if (isRecording && !isWanted) void stopRecording();
  }, [isRecording, isWanted, stopRecording]);
  const report = useEffectEvent((text: string) => {
    // The permission check on mount can already fail, but the user should see no error before pressing the button.
    if (hasPressed.current) Toast.show({ type: "error", text1: text });
  });
  useEffect(() => {
    if (error) report(error);
  }, [error]);

  const transcribe = useEffectEvent(async (uri: string) => {
    lastSent.current = uri;
    voice.clearRecording();
    setIsBusy(true);
    try {
      deliver(await transcribeStudioVoice(uri));
    } catch (failure) {
      const text2 = getUserFacingErrorMessage(failure, "صدا به متن تبدیل نشد.");
      Toast.show({ type: "error", text1: "تبدیل صدا به متن", text2 });
    } finally {
      setIsBusy(false);
    }
  });
  // An effect event, to call the latest `onTranscript`, because the user may edit the field during the transcription.
  const deliver = useEffectEvent(onTranscript);
  useEffect(() => {
    if (audioUri && !isRecording && audioUri !== lastSent.current) void transcribe(audioUri);
  }, [audioUri, isRecording]);

  const stop = () => {
    setIsWanted(false);
    haptic.success();
  };
  const press = async () => {
    if (isWanted) return stop();
    haptic.impact();
    hasPressed.current = true;
    pressedAt.current = Date.now();
    setIsWanted(true);
    if (!(await startRecording())) setIsWanted(false);
  };
  const release = () => {
    const since = pressedAt.current;
    pressedAt.current = null;
    if (since !== null && Date.now() - since >= HOLD_MS) stop();
  };

  const isActive = isWanted || isRecording;
  const color = isActive ? colors.dangerForeground : colors.accentForeground;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={isActive ? "پایان ضبط صدا" : "افزودن دستور با صدا"}
      accessibilityHint="برای ضبط نگه دارید و رها کنید، یا یک بار بزنید و برای پایان دوباره بزنید"
      aria-disabled={disabled || isBusy}
      aria-busy={isBusy}
      disabled={disabled || isBusy}
      hitSlop={8}
      onPressIn={() => {
        isTouched.current = true;
        void press();
      }}
      onPressOut={release}
      onPress={() => {
        // Screen readers trigger `onPress` without `onPressIn`, so handle their press here.
        if (!isTouched.current) void press();
        isTouched.current = false;
      }}
      className="h-10 w-10 items-center justify-center rounded-full"
      style={{ backgroundColor: isActive ? colors.danger : colors.accent, opacity: disabled ? 0.5 : 1 }}
    >
      {isBusy ? (
        <ActivityIndicator size="small" color={color} />
      ) : isActive ? (
        <Icon as={Square} size={ICON_SIZE.sm} color={color} fill={color} />
      ) : (
        <Icon as={Mic} color={color} />
      )}
    </Pressable>
  );
}
