/*
 * Draws the latest 24 loudness readings of a recording as bars. Readings collect in a ref, which
 * causes no render, and are copied to the state only when more than 120 ms have passed since the
 * last redraw.
 */
import { useEffect, useRef, useState } from "react";
import { View } from "react-native";
import { useTheme } from "@/ui/theme/use-theme";

const SILENCE: readonly number[] = Array.from({ length: 24 }, () => 0);
const REDRAW_MS = 120;

type LevelMeterProps = {
  subscribeLevel: (listener: (level: number) => void) => () => void;
  isRecording: boolean;
};

/** The loudness of the last moments of a recording as bars, the newest at the right. */
export function LevelMeter({ subscribeLevel, isRecording }: LevelMeterProps) {
  const { colors } = useTheme();
  const [shown, setShown] = useState(SILENCE);
  const heard = useRef(SILENCE);
  useEffect(() => {
    if (!isRecording) return;
    // Zero lets the first reading draw at once.
    let drawnAt = 0;
    heard.current = SILENCE;
    const unsubscribe = subscribeLevel((level) => {
      // Dropping the oldest reading for each new one keeps the length at 24.
      heard.current = [...heard.current.slice(1), level];
      if (Date.now() - drawnAt <= REDRAW_MS) return;
      drawnAt = Date.now();
      setShown(heard.current);
    });
    return () => {
      unsubscribe();
      setShown(SILENCE);
    };
  }, [isRecording, subscribeLevel]);
  // A level of 0 gives a height of 4, 0.5 gives 18 and 1 gives 32.
  return (
    <View aria-hidden className="h-8 flex-row items-center justify-center gap-1">
      {shown.map((level, place) => (
        <View
          // biome-ignore lint/suspicious/noArrayIndexKey: a bar is identified only by its position
          key={place}
          className="w-1 rounded-full"
          style={{
            height: Math.round(4 + level * 28),
            backgroundColor: isRecording ? colors.accent : colors.border,
          }}
        />
      ))}
    </View>
  );
}
