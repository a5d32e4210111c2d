import Mic from "lucide-react-native/icons/mic";
import Square from "lucide-react-native/icons/square";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useContext, useEffect, useState } from "react";
import { Pressable, View } from "react-native";
import { formatVoiceDuration } from "@/domain/text/voice-duration";
import { ICON_SIZE, Icon } from "@/ui/icon";
import { PhoneSettingsLink } from "@/ui/phone-settings";
import { TellTyping } from "@/ui/sheet/sheet";
import { Text } from "@/ui/text";
import { TextLink } from "@/ui/text-link";
import { useTheme } from "@/ui/theme/use-theme";
import { LiveWaveform } from "./live-waveform";
import type { useVoiceRecording } from "./use-voice-recording";
import type { VoiceNote } from "./voice-recorder";

type VoiceNoteFieldProps = {
  recording: ReturnType<typeof useVoiceRecording>;
  note: VoiceNote | null;
  onChange: (note: VoiceNote | null) => void;
  /** Tells the user what to talk about. */
  prompt: string;
};

/** Records one voice note. The user can delete it and record another one. */
export function VoiceNoteField({ recording, note, onChange, prompt }: VoiceNoteFieldProps) {
  const { colors } = useTheme();
  const { recordingStartedAt, error } = recording;
  const tellTyping = useContext(TellTyping);

  if (note) {
    return (
      <View className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3">
        <View className="size-11 items-center justify-center rounded-xl bg-accent-soft">
          <Icon as={Mic} color="accentSoftForeground" />
        </View>
        <Text className="flex-1">صدای ضبط‌شده</Text>
        <Text className="font-num text-muted-foreground">{formatVoiceDuration(note.durationMs)}</Text>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="حذف صدای ضبط‌شده"
          hitSlop={4}
          onPress={() => onChange(null)}
          className="size-10 items-center justify-center active:opacity-70"
        >
          <Icon as={Trash2} color="dangerText" />
        </Pressable>
      </View>
    );
  }

  if (recordingStartedAt !== null) {
    return (
      <View className="items-center gap-3 rounded-2xl border border-border bg-surface p-4">
        <LiveWaveform active barColor={colors.accent} />
        <RecordingClock startedAt={recordingStartedAt} />
        <RoundButton
          icon={Square}
          label="پایان ضبط"
          onPress={async () => {
            const recorded = await recording.stopRecording();
            if (recorded) onChange(recorded);
          }}
        />
        <TextLink tone="plain" label="لغو ضبط" onPress={recording.cancelRecording} />
      </View>
    );
  }

  return (
    <View className="items-center gap-3 rounded-2xl border border-border bg-surface p-4">
      <RoundButton
        icon={Mic}
        label="شروع ضبط"
        onPress={async () => {
          if (await recording.startRecording()) tellTyping(true);
        }}
      />
      <Text className="text-center text-[13px] text-muted-foreground">{prompt}</Text>
      {error ? (
        <Text accessibilityLiveRegion="polite" className="text-center text-[13px] text-danger-text">
          {error}
        </Text>
      ) : null}
      <PhoneSettingsLink text={error} />
    </View>
  );
}

type RoundButtonProps = { icon: typeof Mic; label: string; onPress: () => void };

function RoundButton({ icon, label, onPress }: RoundButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      className="size-16 items-center justify-center rounded-full bg-accent active:opacity-80"
    >
      <Icon as={icon} size={ICON_SIZE.lg} color="accentForeground" />
    </Pressable>
  );
}

function RecordingClock({ startedAt }: { startedAt: number }) {
  const [now, setNow] = useState(startedAt);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 250);
    return () => clearInterval(timer);
  }, []);
  return <Text className="font-num-medium">{formatVoiceDuration(now - startedAt)}</Text>;
}
