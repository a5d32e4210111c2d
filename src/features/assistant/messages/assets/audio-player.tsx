/*
 * Plays one sound, with the button, bar and times all derived from the status that `usePlayback`
 * reports. The button pauses the player or calls `start`, and an effect calls `rewind` once the
 * position reaches the duration. Until a duration is known, the bar stays empty and the times are
 * hidden.
 */
import Pause from "lucide-react-native/icons/pause";
import Play from "lucide-react-native/icons/play";
import { useEffect, useEffectEvent } from "react";
import { Pressable, View } from "react-native";
import { formatPlayTime } from "@/media/sound/playback-state";
import { usePlayback } from "@/media/sound/use-playback";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";

/** A sound file in a message. */
export function AudioPlayer({ audioUrl, fileName }: { audioUrl: string; fileName: string }) {
  const { player, status, start, rewind } = usePlayback(audioUrl);
  const { playing, currentTime, duration } = status;
  // Without the first check, a status of 0 of 0 seconds would count as the end.
  const hasEnded = duration > 0 && currentTime >= duration;
  // Lets the effect depend on `hasEnded` alone, so a new `rewind` function does not trigger
  // another rewind.
  const onEnd = useEffectEvent(rewind);
  useEffect(() => {
    if (hasEnded) onEnd();
  }, [hasEnded]);
  // At 12 of 24 seconds this is 0.5. A position past the end is held at 1, and an unknown duration
  // gives 0 instead of a division by zero.
  const progress = duration > 0 ? Math.min(1, currentTime / duration) : 0;
  return (
    <View className="w-full flex-row-reverse items-center gap-3 rounded-2xl border border-border bg-surface p-3">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={playing ? `توقف ${fileName}` : `پخش ${fileName}`}
        onPress={() => (playing ? player.pause() : void start())}
        className="size-10 items-center justify-center rounded-full bg-accent active:opacity-80"
      >
        <Icon as={playing ? Pause : Play} size={18} color="accentForeground" fill="accentForeground" />
      </Pressable>
      <View className="min-w-0 flex-1 gap-1">
        <Text numberOfLines={1} className="text-[13px]">
          {fileName}
        </Text>
        <View className="h-1 overflow-hidden rounded-full bg-surface-tertiary">
          <View className="h-1 bg-accent" style={{ width: `${progress * 100}%` }} />
        </View>
        {duration > 0 ? (
          <View className="flex-row justify-between">
            <Time seconds={duration} />
            <Time seconds={currentTime} />
          </View>
        ) : null}
      </View>
    </View>
  );
}

const Time = ({ seconds }: { seconds: number }) => (
  <Text className="font-num text-[11px] text-muted-foreground">{formatPlayTime(seconds)}</Text>
);
