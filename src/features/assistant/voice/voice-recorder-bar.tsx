/*
 * Lays out the controls of a running recording: cancel, elapsed time, live levels and send. It
 * keeps no recording state, so the start time, the level source and both actions come from the
 * parent. The tap guard's result is applied to the whole row and so governs both buttons at once.
 */
import ArrowUp from "lucide-react-native/icons/arrow-up";
import X from "lucide-react-native/icons/x";
import { Pressable, View } from "react-native";
import { Icon } from "@/ui/icon";
import { useTheme } from "@/ui/theme/use-theme";
import { useDoubleTapGuard } from "@/ui/use-double-tap-guard";
import { LiveLevels, type SubscribeLevel } from "./live-levels";
import { RecordingClock } from "./recording-clock";

type VoiceRecorderBarProps = {
  /**
   * Milliseconds since the epoch, as the clock subtracts it from `Date.now()`.
   */
  startedAt: number;
  /**
   * Should keep its identity between renders, because `LiveLevels` subscribes again when it
   * changes.
   */
  subscribeLevel: SubscribeLevel;
  onCancel: () => void;
  onSend: () => void;
};

/** Replaces the composer's text field and buttons during a recording. */
export function VoiceRecorderBar({ startedAt, subscribeLevel, onCancel, onSend }: VoiceRecorderBarProps) {
  const ink = useTheme().colors.accentSoftForeground;
  return (
    <View pointerEvents={useDoubleTapGuard()} className="min-h-10 flex-1 flex-row-reverse items-center gap-2">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="لغو ضبط"
        onPress={onCancel}
        className="size-10 items-center justify-center rounded-full active:opacity-60"
      >
        <Icon as={X} color={ink} />
      </Pressable>
      <RecordingClock startedAt={startedAt} ink={ink} />
      <LiveLevels subscribeLevel={subscribeLevel} color={ink} />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="ارسال پیام صوتی"
        onPress={onSend}
        className="size-10 items-center justify-center rounded-full bg-accent active:opacity-60"
      >
        <Icon as={ArrowUp} color="accentForeground" strokeWidth={2.25} />
      </Pressable>
    </View>
  );
}
