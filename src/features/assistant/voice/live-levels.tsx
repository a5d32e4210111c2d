/*
 * Draws a live level meter from a stream of microphone levels. Each level passes through a gain
 * function and is put at the front of a list, and the measured width decides how many of the
 * entries are drawn.
 */
import { useEffect, useState } from "react";
import { View } from "react-native";
import { createLevelGain } from "@/domain/assistant/waveform";

const BAR = 3;
const GAP = 2;
const HEIGHT = 32;
const MOST_BARS = 120;

export type SubscribeLevel = (listener: (level: number) => void) => () => void;

/** Shows the microphone's level as bars. New bars appear next to the send button and move towards the timer. */
export function LiveLevels({ subscribeLevel, color }: { subscribeLevel: SubscribeLevel; color: string }) {
  const [levels, setLevels] = useState<number[]>([]);
  const [width, setWidth] = useState(0);
  useEffect(() => {
    const gain = createLevelGain();
    return subscribeLevel((level) => {
      const shown = gain(level);
      // The newest level comes first. Dropping the oldest beyond 120 keeps a long recording from
      // growing the list.
      setLevels((before) => [shown, ...before.slice(0, MOST_BARS - 1)]);
    });
  }, [subscribeLevel]);

  // There is one gap fewer than there are bars, hence the added `GAP`. A width of 100 gives 102 /
  // 5, so 20 bars that fill 98. Before the first layout the width is 0 and no bar is drawn.
  const count = Math.min(MOST_BARS, Math.max(0, Math.floor((width + GAP) / (BAR + GAP))));
  return (
    <View
      accessible
      accessibilityLabel="در حال ضبط صدا"
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      className="flex-1 flex-row items-center overflow-hidden"
      style={{ height: HEIGHT, gap: GAP }}
    >
      {Array.from({ length: count }, (_, place) => {
        // Places without a level yet show as faint dots of the minimum height; a level of 0.5
        // gives a bar 16 high.
        const level = levels[place] ?? 0;
        return (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: a bar is identified by its position
            key={place}
            style={{
              width: BAR,
              height: Math.max(BAR, level * HEIGHT),
              borderRadius: BAR / 2,
              backgroundColor: color,
              opacity: level > 0 ? 1 : 0.3,
            }}
          />
        );
      })}
    </View>
  );
}
