/*
 * Shows the dialog in which a voice note is started, timed and finished with a single button.
 * `useVoiceTake` holds the whole state of the recording, and the dialog merely renders it and
 * forwards presses to `toggle`. `onRecorded` is handed to that hook, while every way of closing
 * from here goes through `dismiss`, which throws the take away.
 */
import Mic from "lucide-react-native/icons/mic";
import Square from "lucide-react-native/icons/square";
import { ActivityIndicator, Pressable, View } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { formatVoiceDuration } from "@/domain/text/voice-duration";
import { AppButton } from "@/ui/app-button";
import { cn } from "@/ui/cn";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { useTheme } from "@/ui/theme/use-theme";
import { LevelMeter } from "./level-meter";
import { MagicDialog, magicDialogText } from "./magic-dialog";
import { FORM_MAGIC_COPY, FORM_MAGIC_LIMITS, type FormMagicTarget } from "./targets";
import { useVoiceTake } from "./use-voice-take";

type FormMagicRecorderDialogProps = {
  open: boolean;
  target: FormMagicTarget;
  onRecorded: (uri: string, durationMs: number) => void;
  onClose: () => void;
};

/** Records the voice note from which the form will be filled. */
export function FormMagicRecorderDialog({ open, target, onRecorded, onClose }: FormMagicRecorderDialogProps) {
  // The hook is told about `open` because this component stays mounted while the dialog is closed.
  const take = useVoiceTake({ open, onRecorded });
  const { isRecording, isBusy } = take;
  // Discards before closing, so that a cancelled take is dropped before the parent reacts.
  const dismiss = () => {
    take.discard();
    onClose();
  };
  // The dialog's own ways of closing are off while recording or busy, so a stray tap can't lose
  // the take. The cancel button still works during a recording and is disabled only while it is
  // being stopped.
  return (
    <MagicDialog open={open} onClose={dismiss} dismissible={!isRecording && !isBusy}>
      <View className="gap-1">
        <Text accessibilityRole="header" className={magicDialogText.title}>
          {isRecording ? "دارم گوش می‌دهم…" : "بگویید چه ثبت شود"}
        </Text>
        <Text className={`${magicDialogText.body} text-muted-foreground`}>
          {FORM_MAGIC_COPY[target].voiceExample}
        </Text>
      </View>
      <LevelMeter subscribeLevel={take.subscribeLevel} isRecording={isRecording} />
      <MicrophoneButton isRecording={isRecording} isBusy={isBusy} onPress={take.toggle} />
      <View>
        <Text className="font-num-medium text-[14px] text-center">
          {isRecording
            ? `${clock(take.elapsed)} از ${clock(FORM_MAGIC_LIMITS.maxVoiceSeconds)}`
            : "برای شروع بزنید"}
        </Text>
        {isRecording ? (
          <Text className="text-[12px] text-center text-muted-foreground">برای پایان دوباره بزنید</Text>
        ) : null}
      </View>
      <AppButton variant="secondary" label="انصراف" disabled={take.isStopping} onPress={dismiss} />
    </MagicDialog>
  );
}

/**
 * Drops the fraction before converting to milliseconds, so the display moves in whole seconds:
 * 65.8 is shown as 65 seconds.
 */
const clock = (seconds: number) => toPersianNumber(formatVoiceDuration(Math.floor(seconds) * 1000));

type MicrophoneButtonProps = { isRecording: boolean; isBusy: boolean; onPress: () => void };

/**
 * The spinner takes precedence over both icons. Otherwise the square means that a press ends the
 * recording, and the microphone that it starts one.
 */
function MicrophoneButton({ isRecording, isBusy, onPress }: MicrophoneButtonProps) {
  const { colors } = useTheme();
  return (
    <View className={cn("self-center rounded-full p-1.5", isRecording && "bg-accent-soft")}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={isRecording ? "پایان ضبط" : "شروع ضبط"}
        aria-busy={isBusy}
        onPress={onPress}
        className="size-[72px] items-center justify-center rounded-full bg-accent active:opacity-85"
      >
        {isBusy ? (
          <ActivityIndicator color={colors.accentForeground} />
        ) : (
          <Icon as={isRecording ? Square : Mic} size={ICON_SIZE.xl} color="accentForeground" />
        )}
      </Pressable>
    </View>
  );
}
