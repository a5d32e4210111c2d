import Pause from "lucide-react-native/icons/pause";
import Play from "lucide-react-native/icons/play";
import { Pressable, View } from "react-native";
import { toPersianNumber } from "@/domain/dates/finance-labels";
import { formatVoiceDuration } from "@/domain/text/voice-duration";
import { usePlayback } from "@/media/sound/use-playback";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** This close to its end, the note counts as finished, so the play button starts it from the beginning. */
const END_SECONDS = 0.05;
const clock = (seconds: number) => toPersianNumber(formatVoiceDuration(seconds * 1000));

/** Lets the user listen to the recorded note before sending it. */
export function VoicePreview({ uri, durationMs }: { uri: string; durationMs: number }) {
  const { player, status, start } = usePlayback(uri);
  const { playing, currentTime } = status;
  // Recordings made in a browser report no length until they have been played. Until then, use `durationMs`.
  const known = Number.isFinite(status.duration) && status.duration > 0;
  const length = known ? status.duration : durationMs / 1000;
  const progress = length > 0 ? Math.min(1, currentTime / length) : 0;
  const toggle = async () => {
    if (playing) return player.pause();
    if (currentTime >= length - END_SECONDS) await player.seekTo(0);
    await start();
  };
  return (
    <View className="flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={playing ? "توقف پخش" : "پخش صدای ضبط‌شده"}
        onPress={() => void toggle()}
        className="size-11 items-center justify-center rounded-full bg-accent active:opacity-85"
      >
        <Icon as={playing ? Pause : Play} color="accentForeground" />
      </Pressable>
      <View className="flex-1 gap-1.5">
        <View className="h-1 flex-row-reverse overflow-hidden rounded-full bg-border">
          <View className="h-1 rounded-full bg-accent" style={{ width: `${Math.round(progress * 100)}%` }} />
        </View>
        <Text className="font-num text-[12px] text-muted-foreground">
          {playing || currentTime > 0 ? `${clock(currentTime)} / ${clock(length)}` : clock(length)}
        </Text>
      </View>
    </View>
  );
}
