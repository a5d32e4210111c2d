import { useMemo, useState } from "react";
import { type GestureResponderEvent, Pressable, View } from "react-native";
import { resample } from "@/domain/assistant/waveform";
import { inOrder } from "@/ui/in-order";

const BAR = 3;
const GAP = 2;
const HIGHEST = 28;
const HEIGHT = 36;

type WaveformProps = {
  peaks: readonly number[];
  progress: number;
  ink: string;
  /** Called with the tapped position, from 0 at the right edge to 1 at the left. */
  onSeek: (part: number) => void;
};

/** The waveform of a recording, from right to left. */
export function Waveform({ peaks, progress, ink, onSeek }: WaveformProps) {
  const [width, setWidth] = useState(0);
  const count = Math.max(0, Math.floor((width + GAP) / (BAR + GAP)));
  const bars = useMemo(() => resample(peaks, count), [peaks, count]);
  const played = Math.round(progress * bars.length);
  return (
    <Pressable
      accessibilityRole="adjustable"
      accessibilityLabel="موج صدا"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(progress * 100)}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      onPress={(event) => {
        if (width > 0) onSeek(Math.min(1, Math.max(0, 1 - placeOf(event) / width)));
      }}
      className="min-w-0 flex-1 overflow-hidden"
      style={{ height: HEIGHT }}
    >
      {/* The position of a tap is relative to the element that was hit, so the bars must not catch taps. */}
      <View pointerEvents="none" className="h-full flex-row-reverse items-center" style={{ gap: GAP }}>
        {inOrder(bars, (peak, place) => (
          <View
            style={{
              width: BAR,
              height: Math.max(BAR, (peak / 100) * HIGHEST),
              borderRadius: BAR,
              backgroundColor: ink,
              opacity: place < played ? 1 : 0.55,
            }}
          />
        ))}
      </View>
    </Pressable>
  );
}

/** Returns how far from the left edge the waveform was tapped. Browsers call this value `offsetX`. */
const placeOf = ({ nativeEvent }: GestureResponderEvent): number =>
  nativeEvent.locationX ?? (nativeEvent as unknown as { offsetX: number }).offsetX;
