import Pause from "lucide-react-native/icons/pause";
import Play from "lucide-react-native/icons/play";
import { useEffect, useEffectEvent } from "react";
import { ActivityIndicator, Platform, Pressable, View } from "react-native";
import { Icon } from "@/ui/icon";
import { Text } from "@/ui/text";
import { voicePosition } from "./playback-state";
import { usePlayback } from "./use-playback";
import { Waveform } from "./waveform";

const STATUS_MS = { updateInterval: 100 };
const DISC = 36;

type VoiceNoteProps = {
  /** The URI of a recording on this phone, or a URL on the server. */
  source: string;
  /** The known duration, shown until the player reports one. */
  durationMs?: number | null;
  /** The loudness over time, each value from 0 to 100. */
  peaks: readonly number[];
  ink: string;
  /** The colour behind the voice note. The button's icon has the same colour, so that it looks cut out. */
  fill: string;
};

/** Plays a voice message. Tapping its waveform jumps to that position. */
export function VoiceNote({ source, durationMs, peaks, ink, fill }: VoiceNoteProps) {
  const { player, status, isStarting, start, rewind } = usePlayback(source, STATUS_MS);
  const { playing, isBuffering, didJustFinish } = status;
  const { duration, progress, time } = voicePosition(status, durationMs);
  const onFinish = useEffectEvent(rewind);
  useEffect(() => {
    if (didJustFinish) onFinish();
  }, [didJustFinish]);

  const seek = async (part: number) => {
    if (duration <= 0) return;
    // On iPhones, `seekTo` crashes the app if the sound has not loaded yet.
    if (Platform.OS !== "ios" || player.isLoaded) await player.seekTo(part * duration);
    if (!player.playing) await start();
  };
  const isWaiting = isStarting || (playing && isBuffering);
  return (
    <View className="flex-row-reverse items-center gap-2.5">
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={playing ? "توقف پیام صوتی" : "پخش پیام صوتی"}
        hitSlop={6}
        onPress={() => (playing ? player.pause() : void start())}
        className="items-center justify-center active:opacity-80"
        style={{ width: DISC, height: DISC, borderRadius: DISC / 2, backgroundColor: ink }}
      >
        {isWaiting ? (
          <ActivityIndicator size="small" color={fill} />
        ) : (
          <View style={playing ? undefined : OPTICAL_CENTRE}>
            <Icon as={playing ? Pause : Play} size={16} color={fill} fill={fill} />
          </View>
        )}
      </Pressable>
      <Waveform peaks={peaks} progress={progress} ink={ink} onSeek={(part) => void seek(part)} />
      <Text className="min-w-[30px] text-left font-num-medium text-[12px]" style={{ color: ink }}>
        {time}
      </Text>
    </View>
  );
}

const OPTICAL_CENTRE = { marginLeft: 2 };
